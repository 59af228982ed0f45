#pragma once
// A virtual list of any length: only the rows in view exist, and rows that leave it are recycled.
#include "engine/ui/scroll_rect.h"

namespace engine {

class LoopListView;

// Added to the root object of every row.
class LoopListItem : public UIBehaviour {
  COMPONENT(LoopListItem, UIBehaviour)
 public:
  bool isInitialized = false;  // set by the provider once it has done the row's one-time setup
  float padding = 0;           // to the next row; may be negative

  int ItemIndex() const { return index_; }
  float ItemSize() const { return size_; }  // along the scroll axis
  const std::string& TemplateName() const { return template_; }

 private:
  friend class LoopListView;
  int index_ = 0;
  std::string template_;
  float start_ = 0, size_ = 0;  // in content coordinates
};

struct LoopListTemplate {
  RECORD(LoopListTemplate)
  Ref<SceneObject> original;  // its name identifies the template
  float padding = 0;
};

struct LoopListParams {
  float distanceForNew = 200;      // a row is made that far outside of the view
  float distanceForRecycle = 300;  // and recycled this far outside
  float smoothRate = 0.3f;         // seconds that snapping takes for most of its way
  float snapFinishThreshold = 0.01f;
  float snapSpeedThreshold = 145;  // a moving list snaps once it is slower than this
  float itemDefaultSize = 100;     // of rows whose content states none
};

class LoopListView : public ScrollRect {
  COMPONENT(LoopListView, ScrollRect)
 public:
  // Returns the filled row for an index, obtained from NewItem; null past the end of the list.
  using ItemProvider = std::function<Ref<LoopListItem>(Ref<LoopListView>, int index)>;

  Axis axis = Axis::Vertical;
  std::vector<LoopListTemplate> itemTemplates;
  int columns = 1;  // items side by side in each line
  float crossPadding = 0;
  bool snapEnabled = false;
  float itemSnapPivot = 0.5f;  // a snap aligns this point of a row with the view's
  float viewSnapPivot = 0.5f;

  Event<Ref<LoopListView>> onStart;  // once, before the first frame: the time to call Init
  Event<Ref<LoopListView>, Ref<LoopListItem>> onSnapFinished;
  Event<Ref<LoopListView>, Ref<LoopListItem>> onSnapNearestChanged;

  static constexpr int kUnlimited = -1;  // endless in both directions

  void Init(int count, ItemProvider provider, const LoopListParams& params = {});
  template <class T, class C>
  void Init(int count, T* owner, Ref<LoopListItem> (C::*method)(Ref<LoopListView>, int),
            const LoopListParams& params = {}) {
    Init(
        count,
        [owner = Ref<T>(owner), method](Ref<LoopListView> list, int index) {
          return owner ? (owner.Get()->*method)(list, index) : Ref<LoopListItem>();
        },
        params);
  }
  bool IsInitialized() const { return static_cast<bool>(provider_); }

  int ItemCount() const { return count_; }
  void SetListItemCount(int count, bool resetPosition = true);
  // For the provider: a row made from the template of that name, or one used before.
  Ref<LoopListItem> NewItem(std::string_view templateName);

  const std::vector<Ref<LoopListItem>>& ShownItems() const { return shown_; }
  Ref<LoopListItem> GetShownItem(int index) const;  // null if it is not in view
  // Has the provider fill the shown rows again.
  void RefreshAllShownItem();
  void RefreshItem(int index);
  // Call after changing a template: its rows are rebuilt.
  void OnTemplateChanged(std::string_view name);

  // Scrolls a row to an offset from the start of the view, as far as the list's ends allow.
  void MoveToItem(int index, float offset = 0);
  // A shown row's offset from the start of the view; negative once it begins to scroll out.
  float DistanceFromStart(const LoopListItem& item) const { return item.start_ - ViewStart(); }

  void SnapTo(int index, float maxSpeed = std::numeric_limits<float>::max());
  void ClearSnap() { snapTarget_.reset(); }
  int NearestIndex() const;  // to the snap point; -1 while nothing is shown
  float DistanceFromSnapPoint(const LoopListItem& item) const;
  float DragSpeed() const { return axis == Axis::Horizontal ? Velocity().x : Velocity().y; }

 protected:
  void OnCreated() override;
  void OnStarted() override;
  void OnLateFrame() override;
  void OnBeginDrag(PointerEvent&) override;
  Rect ViewBounds() const override;
  Rect ContentBounds() const override;

 private:
  using Items = std::vector<Ref<LoopListItem>>;
  void Prepare();
  float ViewLength() const;
  float ViewStart() const;  // in content coordinates
  void SetViewStart(float start);
  int Line(int index) const;
  int LastLine() const { return Line(count_ - 1); }
  float LineLength(size_t first) const;  // `first` starts the line; includes the padding
  size_t LineBegin(size_t last) const;
  size_t LineEnd(size_t first) const;
  float End() const;  // of the last line

  Ref<LoopListItem> Provide(int index);
  bool AddLine(int line, bool inFront);
  void Recycle(Ref<LoopListItem> item);
  void RecycleAll();
  void HideUnused();  // deactivates recycled rows that were not reused
  void Restart(int line, float start);
  void Fill();   // creates and recycles rows to cover the view
  void Place();  // repositions the rows after size changes
  void Update();
  void StayInside();
  void Rebase(float by);
  float AverageLine() const;
  float SnapDistance(int index) const;
  void Snap();
  void TellNearest();

  ItemProvider provider_;
  LoopListParams params_;
  int count_ = 0;
  Items shown_;  // by index
  std::map<std::string, Items, std::less<>> pool_;
  Ref<LoopListItem> taken_;  // the row that NewItem gave the running provider call
  int asked_ = 0;
  bool endsBefore_ = false, endsAfter_ = false;  // the provider had no row there
  bool prepared_ = false;
  bool unusedShown_ = false;
  std::optional<int> snapTarget_;
  float snapSpeed_ = 0;
  bool settled_ = false;  // has snapped to the nearest row and reported it
  int nearest_ = INT32_MIN;
};

// For the provider of a list: a row of that template, whose component gets `init` at its first use
// and `fill` every time.
template <class Row>
Ref<LoopListItem> ProvideRow(LoopListView& list, std::string_view templateName, auto init,
                             auto fill) {
  Ref<LoopListItem> item = list.NewItem(templateName);
  Row& row = *item->GetComponent<Row>();
  if (!std::exchange(item->isInitialized, true)) init(row);
  fill(row);
  return item;
}

}  // namespace engine
