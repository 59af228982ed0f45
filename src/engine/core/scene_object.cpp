/*
 * Keeps scene objects in a tree, switches and destroys whole subtrees, and works out where each
 * object lies. A linked object stands in one sibling list, its parent's children or its scene's
 * roots, and scene_ is set only on a root. A change that affects activity first settles the flags
 * of the whole subtree, then tells the components through the changed_ list that World shares.
 * Destruction deactivates, ends and unlinks in that order, and leaves the memory to World's
 * graveyard_. Places are stored relative to the parent, so world values are computed by climbing
 * the parents.
 */
#include "engine/core/scene_object.h"

namespace engine {

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent) {
  World& world = World::Current();
  if (!parent.GetIfSet()) return Create(std::move(name), *world.active_);
  auto* made = new SceneObject(std::move(name));
  ++world.objectCount_;
  made->parent_ = parent.Get();
  parent->children_.push_back(made);
  // Set directly, without Flip: a new object has no components or children to tell.
  made->active_ = made->ShouldBeActive();
  ++world.changes_;
  return made;
}

Ref<SceneObject> SceneObject::Create(std::string name, Scene& scene) {
  auto* made = new SceneObject(std::move(name));
  ++World::Current().objectCount_;
  made->scene_ = &scene;
  scene.roots_.push_back(made);
  made->active_ = made->ShouldBeActive();
  return made;
}

SceneObject::~SceneObject() = default;

// --- tree ---------------------------------------------------------------------------------------

std::vector<SceneObject*>& SceneObject::Siblings() {
  return parent_ ? parent_->children_ : scene_->roots_;
}

void SceneObject::Unlink() {
  // base() of a reverse iterator points one past the element found, hence the std::prev.
  std::vector<SceneObject*>& siblings = Siblings();
  // Search from the end, where a pool keeps the object that it hands out next.
  siblings.erase(std::prev(std::find(siblings.rbegin(), siblings.rend(), this).base()));
  parent_ = nullptr;
  scene_ = nullptr;
}

void SceneObject::SetParent(Ref<SceneObject> parent, bool keepWorld) {
  // Naming the present parent again returns here, so it neither reorders the siblings nor calls
  // OnParentChanged.
  if (destroying_ || parent.GetIfSet() == parent_) return;
  // IsUnder is also true for the object itself, so this refuses it as its own parent too. A cycle
  // would make every loop that climbs parent_ endless.
  if (parent && parent->IsUnder(*this)) {
    LogError(Path() + " can't be put under itself");
    return;
  }
  // World values are read while the old ancestors are still linked; after Unlink, Position() would
  // return just the local position.
  Vec3 position = keepWorld ? Position() : Vec3(), angles = keepWorld ? Angles() : Vec3();
  Vec3 scale = keepWorld ? LossyScale() : Vec3();
  // Looked up before Unlink clears scene_. An object that loses its parent becomes a root of the
  // scene it was in.
  Scene* scene = parent ? nullptr : GetScene();
  Unlink();
  ++World::Current().changes_;
  parent_ = parent.Get();
  scene_ = scene;
  Siblings().push_back(this);
  if (keepWorld) {
    Vec3 above = parent_ ? parent_->LossyScale() : Vec3(1, 1, 1);
    // Divides the new ancestors' scale out: a world scale of 6 under a parent of 2 is stored as 3.
    // Under a scale of 0 no factor could restore it, so the world value itself is stored.
    auto part = [](float own, float of) { return of == 0 ? own : own / of; };
    scale_ = {part(scale.x, above.x), part(scale.y, above.y), part(scale.z, above.z)};
    SetAngles(angles);
    SetPosition(position);
  }
  // Comes after linking, because ShouldBeActive reads the new parent or scene.
  RefreshActive();
  // A component that is destroyed meanwhile keeps its memory and its link until the frame ends.
  for (Component* c = components_; c; c = c->nextOnObject_)
    if (!c->IsDestroyed()) c->OnParentChanged();
}

SceneObject& SceneObject::Root() {
  SceneObject* at = this;
  while (at->parent_) at = at->parent_;
  return *at;
}

bool SceneObject::IsUnder(const SceneObject& ancestor) const {
  for (const SceneObject* at = this; at; at = at->parent_)
    if (at == &ancestor) return true;
  return false;
}

Ref<SceneObject> SceneObject::Child(size_t index) const {
  return index < children_.size() ? children_[index] : nullptr;
}

int SceneObject::SiblingIndex() const {
  const std::vector<SceneObject*>& siblings = const_cast<SceneObject*>(this)->Siblings();
  // Searches the list, so the cost grows with the number of siblings.
  return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
  std::vector<SceneObject*>& siblings = Siblings();
  siblings.erase(std::find(siblings.begin(), siblings.end(), this));
  // The index counts positions after the object was taken out: moving A to 1 in A, B, C gives B,
  // A, C. Values out of range go to the nearest end.
  index = std::clamp(index, 0, static_cast<int>(siblings.size()));
  siblings.insert(siblings.begin() + index, this);
  ++World::Current().changes_;
}

// Takes one name off the path and lets the child search for the rest. Siblings may share a name:
// if the first "Panel" has no "Title", the next "Panel" is tried.
Ref<SceneObject> SceneObject::Find(std::string_view path) const {
  size_t slash = path.find('/');
  std::string_view first = path.substr(0, slash);
  for (SceneObject* child : children_)
    if (child->name == first) {
      if (slash == path.npos) return child;
      if (Ref<SceneObject> found = child->Find(path.substr(slash + 1))) return found;
    }
  return {};
}

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

Scene* SceneObject::GetScene() const {
  const SceneObject* at = this;
  while (at->parent_) at = at->parent_;
  return at->scene_;
}

void SceneObject::KeepOnLoad() {
  if (parent_) {
    LogWarning(Path() + ": only a root object survives the loading of scenes");
    return;
  }
  Ref<SceneObject> self = this;
  // A span over the single local reference, which lives until the call returns.
  MoveToScene({&self, 1}, World::Current().Persistent());
}

void SceneObject::MoveToScene(std::span<const Ref<SceneObject>> roots, Scene& scene) {
  std::vector<SceneObject*>& changed = World::Current().changed_;
  // The list may already hold entries of a call further up the stack; those of this call start
  // here.
  size_t begin = changed.size();
  for (const Ref<SceneObject>& root : roots) {
    // Unset references, objects with a parent and roots already in this scene are skipped.
    if (!root || root->parent_ || root->scene_ == &scene) continue;
    root->Unlink();
    root->scene_ = &scene;
    scene.roots_.push_back(root.Get());
    // Flip just collects the object. Telling its components inside this loop would let a callback
    // find later roots still in their old scene.
    if (root->active_ != root->ShouldBeActive()) root->Flip(changed);
  }
  TellChanged(begin);
}

// --- active state -------------------------------------------------------------------------------

bool SceneObject::ShouldBeActive() const {
  return activeSelf_ && !destroying_ &&
         (parent_ ? parent_->active_ : scene_ && scene_ != &World::Current().Templates());
}

// Call it only when active_ differs from ShouldBeActive(). The own flag changes before the
// children compare theirs. A child with activeSelf_ off already agrees, so its subtree is left
// out: with A above a switched-off B above C, activating A flips A alone.
void SceneObject::Flip(std::vector<SceneObject*>& changed) {
  active_ = !active_;
  if (components_) changed.push_back(this);
  for (SceneObject* child : children_)
    if (child->active_ != child->ShouldBeActive()) child->Flip(changed);
}

void SceneObject::RefreshActive() {
  if (active_ == ShouldBeActive()) return;
  // Update the flags of the whole subtree first, then notify the components, parents before
  // children. The callbacks may destroy objects: their memory is kept until the end of the frame.
  World& world = World::Current();
  size_t begin = world.changed_.size();
  ++world.changes_;
  Flip(world.changed_);
  if (world.changed_.size() > begin) TellChanged(begin);
}

// A callback may switch other objects, which appends to changed_ and can reallocate it; hence the
// index and the fixed end. A nested call cuts the list back to its own begin, so the entries of
// this one stay intact.
void SceneObject::TellChanged(size_t begin) {
  std::vector<SceneObject*>& changed = World::Current().changed_;
  size_t end = changed.size();
  for (size_t i = begin; i < end; ++i) changed[i]->TellComponents();
  changed.resize(begin);
}

void SceneObject::TellComponents() {
  for (Component* c = components_; c;) {
    Component* next = c->nextOnObject_;
    if (!c->IsDestroyed()) {
      // Read again for each component: if a callback switches the object, the remaining components
      // follow the new state.
      if (active_) {
        c->Wake();
      } else {
        c->Sleep();
        c->StopAllRoutines();
      }
    }
    c = next;
  }
}

// --- components ---------------------------------------------------------------------------------

void SceneObject::Attach(Component* component) {
  // Walks to the last link, so components stay in the order in which they were added.
  Component** last = &components_;
  while (*last) last = &(*last)->nextOnObject_;
  *last = component;
  component->object = this;
}

void SceneObject::Detach(Component* component) {
  for (Component** link = &components_; *link; link = &(*link)->nextOnObject_)
    if (*link == component) {
      *link = component->nextOnObject_;
      return;
    }
}

Component* SceneObject::AddComponent(const Class& type) {
  if (!type.create || !type.Is(Component::StaticClass()))
    throw std::logic_error("a component of class " + std::string(type.fullName) + " can't be made");
  auto* made = static_cast<Component*>(type.create());
  Attach(made);
  // On an inactive object the component is woken later, by TellComponents.
  if (active_) made->Wake();
  return made;
}

std::vector<Ref<Component>> SceneObject::Components() const {
  std::vector<Ref<Component>> all;
  for (Component* c = components_; c; c = c->nextOnObject_) all.push_back(c);
  return all;
}

bool SceneObject::SendMessage(std::string_view method, const Value& argument, bool required) {
  bool received = false;
  // Components() returns a snapshot of references, so a method may add or destroy components
  // during the loop. Added ones don't get this message, and destroyed ones test as unset.
  for (const Ref<Component>& component : Components())
    if (component && component->Call(method, argument)) received = true;
  if (!received && required) LogError(Path() + ": no receiver for " + std::string(method));
  return received;
}

void SceneObject::BroadcastMessage(std::string_view method, const Value& argument) {
  SendMessage(method, argument);
  // Copied for the same reason as in SendMessage: a receiver may change children_.
  std::vector<Ref<SceneObject>> children(children_.begin(), children_.end());
  for (const Ref<SceneObject>& child : children)
    if (child) child->BroadcastMessage(method, argument);
}

// --- destruction --------------------------------------------------------------------------------

namespace {
Routine DestroyAfter(Ref<SceneObject> object, double delay) {
  co_await Seconds(delay);
  // The reference is unset if the object was destroyed during the delay; then nothing is left to
  // do.
  if (object) object->DestroyNow();
}
}  // namespace

void SceneObject::Destroy(double delay) {
  if (delay > 0)
    Forget(DestroyAfter(this, delay));
  else
    World::Current().destroyLater_.push_back(this);
}

// Marks the whole subtree up front, so that DestroyNow called by a callback on a descendant
// returns at once.
void SceneObject::MarkDestroying() {
  destroying_ = true;
  for (SceneObject* child : children_) child->MarkDestroying();
}

void SceneObject::DestroyNow() {
  if (destroying_) return;
  MarkDestroying();
  // With destroying_ set, ShouldBeActive is false, so the components are put to sleep while the
  // object is still whole and in its place in the tree.
  RefreshActive();
  End();
  // Only the top object leaves its sibling list; descendants keep their links to their parents.
  Unlink();
}

void SceneObject::EndComponents() {
  // A component that is already ending further up the call stack detaches itself when it is done.
  for (Component* c = components_; c;) {
    if (c->ending_) {
      c = c->nextOnObject_;
    } else {
      c->End();
      c = components_;  // OnDestroyed may have added or removed components
    }
  }
}

void SceneObject::End() {
  // A component may destroy an ancestor while this object is being destroyed.
  if (ending_) return;
  // Sets destroying_ as well, for a child that was added after MarkDestroying had passed.
  ending_ = destroying_ = true;
  EndComponents();
  // Goes by index, since callbacks may add children and reallocate the vector.
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->End();
  EndComponents();  // any that the children's OnDestroyed added
  EndIdentity();
  World& world = World::Current();
  --world.objectCount_;
  world.graveyard_.push_back(this);
}

// --- placement ----------------------------------------------------------------------------------

namespace {
bool IsZero(Vec3 v) { return v.x == 0 && v.y == 0 && v.z == 0; }
}  // namespace

// Takes the point between the anchors that the pivot selects, relative to the parent's pivot. Both
// anchors at 0 in a 200 by 100 parent with pivot .5 give (-100, -50).
Vec2 SceneObject::AnchorPoint() const {
  if (!parent_) return {};
  Vec2 offCenter = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_ - parent_->pivot_;
  // A zero offset needs no parent size, which saves the climb in Size().
  return offCenter == Vec2{} ? Vec2{} : parent_->Size() * offCenter;
}

// Scales, then rotates, then moves; FromParent undoes this in reverse. With scale 2 and position
// 10, a local 3 becomes 16, and (16 - 10) / 2 is 3 again.
Vec3 SceneObject::ToParent(Vec3 local) const {
  local = local * scale_;
  if (!IsZero(angles_)) [[unlikely]]
    local = Quaternion::Euler(angles_) * local;
  return local + LocalPosition();
}
Vec3 SceneObject::FromParent(Vec3 point) const {
  point = point - LocalPosition();
  if (!IsZero(angles_)) [[unlikely]]
    point = Quaternion::Euler(angles_).Inverse() * point;
  if (scale_ == Vec3(1, 1, 1)) return point;
  // A scale of 0 can't be inverted; the coordinate becomes 0 instead of infinite.
  auto part = [](float v, float scale) { return scale == 0 ? 0 : v / scale; };
  return {part(point.x, scale_.x), part(point.y, scale_.y), part(point.z, scale_.z)};
}
Vec3 SceneObject::ToWorld(Vec3 local) const {
  for (const SceneObject* at = this; at; at = at->parent_) local = at->ToParent(local);
  return local;
}
Vec3 SceneObject::ToLocal(Vec3 world) const {
  // The recursion converts from the root downwards, the opposite order of ToWorld.
  return FromParent(parent_ ? parent_->ToLocal(world) : world);
}
Vec3 SceneObject::Position() const {
  return parent_ ? parent_->ToWorld(LocalPosition()) : LocalPosition();
}
void SceneObject::SetPosition(Vec3 position) {
  SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

Quaternion SceneObject::Rotation() const {
  Quaternion all;
  // Each ancestor's rotation is multiplied on the left, so it applies after those below it.
  for (const SceneObject* at = this; at; at = at->parent_)
    if (!IsZero(at->angles_)) all = Quaternion::Euler(at->angles_) * all;
  return all;
}
// A root returns its stored angles unconverted, so values past 360 survive.
Vec3 SceneObject::Angles() const { return parent_ ? Rotation().ToEuler() : angles_; }
void SceneObject::SetAngles(Vec3 degrees) {
  // Ancestors without angles add no rotation. If none is turned, the degrees are stored exactly as
  // given, without a round trip through a quaternion.
  const SceneObject* turned = parent_;
  while (turned && IsZero(turned->angles_)) turned = turned->parent_;
  angles_ =
      turned ? (turned->Rotation().Inverse() * Quaternion::Euler(degrees)).ToEuler() : degrees;
}
Vec3 SceneObject::LossyScale() const { return parent_ ? parent_->LossyScale() * scale_ : scale_; }

// --- rectangle ----------------------------------------------------------------------------------

Vec2 SceneObject::Size() const {
  Vec2 span = anchorMax_ - anchorMin_;
  if (!parent_ || (span.x == 0 && span.y == 0)) return sizeDelta_;
  return parent_->Size() * span + sizeDelta_;
}

void SceneObject::SetAnchors(Vec2 min, Vec2 max) {
  if (min == anchorMin_ && max == anchorMax_) return;
  Vec2 before = Size();
  anchorMin_ = min;
  anchorMax_ = max;
  // Components hear about a new size, not about a mere shift of the anchors.
  if (!(Size() == before)) RectChanged();
}
void SceneObject::SetSizeDelta(Vec2 size) {
  if (size == sizeDelta_) return;
  sizeDelta_ = size;
  RectChanged();
}
void SceneObject::SetOffsets(Vec2 min, Vec2 max) {
  // Inverts OffsetMin and OffsetMax: offsets 10 and 50 with pivot .25 store position 20 and size
  // 40, and 20 - 40 * .25 is 10 again.
  anchored_ = min + (max - min) * pivot_;
  SetSizeDelta(max - min);
}
void SceneObject::SetSize(Vec2 size) {
  // The share that comes from the anchors. If that is 100, asking for 150 stores a delta of 50.
  Vec2 stretched = Size() - sizeDelta_;
  SetSizeDelta(size - stretched);
}
Rect SceneObject::GetRect() const {
  Vec2 size = Size();
  // A width of 40 with pivot .25 reaches from -10 to 30.
  return {-size.x * pivot_.x, -size.y * pivot_.y, size.x, size.y};
}
std::array<Vec3, 4> SceneObject::WorldCorners() const {
  Rect r = GetRect();
  return {ToWorld({r.x, r.y}), ToWorld({r.x, r.Top()}), ToWorld({r.Right(), r.Top()}),
          ToWorld({r.Right(), r.y})};
}

void SceneObject::RectChanged() {
  ++World::Current().changes_;
  for (Component* c = components_; c; c = c->nextOnObject_) c->OnRectChanged();
  // A child whose anchors coincide doesn't take its size from the parent, so it and its subtree
  // are passed over.
  for (size_t i = 0; i < children_.size(); ++i)
    if (!(children_[i]->anchorMin_ == children_[i]->anchorMax_)) children_[i]->RectChanged();
}

}  // namespace engine
