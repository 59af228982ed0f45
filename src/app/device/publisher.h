/*
 * Models each store as a subclass of one abstract publisher, and the component that owns the one
 * in use. A subclass fixes its store and payment channel in the constructor and supplies the
 * names, while the base finds the platform and builds the asset address. Callers start at the
 * manager: CurrentPublisher gives the store, and CurrentPlatform goes on to the platform that this
 * store holds.
 */
#pragma once
// Through which store and payment channel this copy is distributed.

#include "app/device/platform.h"

namespace client {

class PublisherBase {
 public:
  // Stores count from 0 to 4, which makes Max their number, 5. A new store goes before Max and
  // also needs a name below and a branch in CreateController.
  enum class PublisherType : int { Unknown = -1, GooglePlay, AppStore, OneStore, Portal, APK, Max };
  enum class PaymentType : int { Unknown = -1, GooglePlay, AppStore, OneStore, Paylumen, Xsolla };

  static constexpr std::string_view Slash = "/", AsaetBundleFolder = "assetbundle/";

  // Fixed at construction; another store means another object.
  const PublisherType Type;
  const PaymentType Payment;
  // Empty until Platform or Initialize has run, and it stays empty where no worker is made.
  Ref<PlatformBase> ActivePlatform;

  // Virtual because the manager deletes its publisher through a pointer to this base.
  virtual ~PublisherBase() = default;
  virtual std::string MarketName() const = 0;
  virtual std::string PackageName() const = 0;
  // Not const, since asking for the platform's name may first create the platform.
  virtual std::string GetAssetBundleUrl();
  // Only Android has a worker; the other known platforms succeed without one.
  virtual bool CreatePlatformWorker(PlatformBase::PlatformType type);

  bool IsSameType(PublisherType type) const { return Type == type; }
  PublisherType GetPublisherType() const { return Type; }
  PaymentType GetPaymentType() const { return Payment; }
  Ref<PlatformBase> Platform();  // made at the first use
  // Can be called again: it does nothing once ActivePlatform is set.
  void Initialize();
  PlatformBase::PlatformType GetPlatformType() const;

 protected:
  PublisherBase(PublisherType type, PaymentType payment) : Type(type), Payment(payment) {}
};
ENUM_NAMES(PublisherBase::PublisherType, Unknown, GooglePlay, AppStore, OneStore, Portal, APK)
ENUM_NAMES(PublisherBase::PaymentType, Unknown, GooglePlay, AppStore, OneStore, Paylumen, Xsolla)

class GooglePlayPublisher : public PublisherBase {
 public:
  GooglePlayPublisher() : PublisherBase(PublisherType::GooglePlay, PaymentType::GooglePlay) {}
  std::string MarketName() const override;
  std::string PackageName() const override;
};
class AppStorePublisher : public PublisherBase {
 public:
  AppStorePublisher() : PublisherBase(PublisherType::AppStore, PaymentType::AppStore) {}
  std::string MarketName() const override;
  std::string PackageName() const override;
};
class OneStorePublisher : public PublisherBase {
 public:
  // Store and payment differ here: this store pays through Paylumen, as Portal does, so code about
  // payment must ask for Payment and not for Type.
  OneStorePublisher() : PublisherBase(PublisherType::OneStore, PaymentType::Paylumen) {}
  static std::string PACKAGE_NAME();
  static std::string PACKAGE_NAME_OLD();
  std::string MarketName() const override;
  std::string PackageName() const override;
};
class PortalPublisher : public PublisherBase {
 public:
  PortalPublisher() : PublisherBase(PublisherType::Portal, PaymentType::Paylumen) {}
  std::string MarketName() const override;
  std::string PackageName() const override;
};
class APKPublisher : public PublisherBase {
 public:
  APKPublisher() : PublisherBase(PublisherType::APK, PaymentType::Xsolla) {}
  std::string MarketName() const override;
  std::string PackageName() const override;
};

class PublisherManager : public Component {
  COMPONENT(PublisherManager, Component)
 public:
  std::string FCMDeviceToken;

  void Initialize();
  // Fails if a publisher has been created already.
  bool CreateController(PublisherBase::PublisherType type);
  // For tests of what differs between the stores.
  void Replace(std::unique_ptr<PublisherBase> publisher) { ActivePublisher = std::move(publisher); }
  // The reference holds until Replace installs another publisher, which destroys this one.
  PublisherBase& CurrentPublisher();
  PlatformBase& CurrentPlatform();

 protected:
  void OnCreated() override;

 private:
  std::unique_ptr<PublisherBase> ActivePublisher;
};

}  // namespace client
