/*
 * Defines the data that passes between the chat's hub, its service and the screens. Records marked
 * RECORD are filled from JSON by field name, and service answers wrap such a model in a result
 * with a number and a message. ReadChatResult unpacks that wrapper for the service calls and for
 * the hub's error event.
 */
#pragma once
// What the chat's hub and service send. Members are read by their names.
#include "platform_sdk/sdk.h"

namespace vyrex {

struct BaseChatModel {};

struct ChatPartnerInfoModel : BaseChatModel {
  RECORD(ChatPartnerInfoModel)
  std::string PartnerPid, PartnerNickName;
  int PartnerProfileType = 0;
  std::string PartnerProfile, ExtendParams;
};

struct ChatReceivedMessageModel : BaseChatModel {
  RECORD(ChatReceivedMessageModel)
  enum class eGroupType : int { None, FullChat, SingleChat, AdminChat };
  std::string GroupType, GroupKey, Pid, NickName;
  int ProfileType = 0;
  std::string Profile, ExtendParams, MessageType, Message, GroupListMessage, CreateDate;
  // Translates the code held as text in GroupType; the text itself stays as received.
  eGroupType GetGroupType() const;
};

// IsMine is text, not a bool, so it has to be compared as text.
struct MessageDetailInfo : BaseChatModel {
  RECORD(MessageDetailInfo)
  std::string IsMine, WriterPid, WriterNickName;
  int WriterProfileType = 0;
  std::string WriterProfile, WriterExtendParams, ContentsType, Contents, CreateDate;
};

struct GetGroupDetailInfo {
  RECORD(GetGroupDetailInfo)
  ChatPartnerInfoModel PartnerInfo;
  std::vector<MessageDetailInfo> MessageList;
};

// A message as a screen holds it.
struct MessageModel : BaseChatModel {
  // This type has no RECORD, so code fills it field by field rather than from JSON.
  bool IsNewGroup = false;
  std::string GroupKey, Pid, NickName;
  int ProfileType = 0;
  std::string Profile, ExtendParams, Message, GroupListMessage, CreateDate, CreateDateText;
};

struct CVyrexChatResultBase {
  // The negative codes are also set on this side: Unauthorized for a missing token or status 401,
  // SystemError for an answer that cannot be read.
  enum ResultNoCode : int { Success = 1, Unauthorized = -9998, SystemError = -9999 };
  // The default 0 matches none of the named codes, so a result nobody filled in does not pass for
  // Success.
  int ResultNo = 0;
  std::string ResultMsg;
};
using OnErrorChatModel = CVyrexChatResultBase;

template <class Model>
struct VyrexChatResult : CVyrexChatResultBase {
  Model ResultModel;
};
// ResultMsg is the group's key.
using VyrexChatGetGroupKeyByPidResult = VyrexChatResult<ChatPartnerInfoModel>;

// A conversation with one partner, or the full group of all players.
struct GroupInfo : BaseChatModel {
  RECORD(GroupInfo)
  static constexpr const char* FULL_GROUP_NAME = "전체";
  static std::string FullChatGroupKey();
  GroupInfo() = default;  // the full group
  explicit GroupInfo(const VyrexChatGetGroupKeyByPidResult& found);
  bool IsFullChatGroup() const { return GroupKey == FullChatGroupKey(); }

  // Worked out when the object is made, from the title id of that moment. IsFullChatGroup builds
  // the key again to compare.
  std::string GroupKey = FullChatGroupKey();
  // The initializer belongs to PartnerNickName alone; PartnerPid starts empty.
  std::string PartnerPid, PartnerNickName = FULL_GROUP_NAME;
  int PartnerProfileType = 0;
  std::string PartnerProfile, PartnerExtendParams;
  bool IsNewMessage = false;
  std::string LastMessageType, LastMessage, UpdateDate;
};

using VyrexChatGetFullGroupUserListResult = VyrexChatResult<std::vector<ChatPartnerInfoModel>>;
using VyrexChatGetMyGroupListResult = VyrexChatResult<std::vector<GroupInfo>>;
using VyrexChatGetGroupDetailResult = VyrexChatResult<GetGroupDetailInfo>;
using VyrexChatGetPrevFullGroupMessageResult = VyrexChatResult<std::vector<MessageDetailInfo>>;
using VyrexChatSetGroupRemoveResult = CVyrexChatResultBase;
using VyrexChatSetOverGroupRemoveResult = CVyrexChatResultBase;

// Throws JsonError.
template <class R>
R ReadChatResult(const Json& answer) {
  if (!answer.IsObject()) throw JsonError("the answer is no object");
  R result;
  result.ResultNo = static_cast<int>(answer["ResultNo"].Int());
  result.ResultMsg = answer["ResultMsg"].Text();
  // Results without a ResultModel, such as OnErrorChatModel, skip this at compile time. A null
  // model leaves the default one, so a refusal that carries only a number and a message can still
  // be read.
  if constexpr (requires { result.ResultModel; })
    if (const Json& model = answer["ResultModel"]; !model.IsNull())
      result.ResultModel = ReadRecord<decltype(result.ResultModel)>(model);
  return result;
}

}  // namespace vyrex
