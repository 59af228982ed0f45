/*
 * Keeps the loaded scenes and runs the per-frame calls of their components. Join and Leave enter a
 * component in, or take it out of, one PhaseList per step it takes part in. Newcomers wait in a
 * joining list until UpdateStep merges them, so the entries stay in place while Run walks them.
 * DestroyStep works off the queued objects, and FreeStep deletes what lies unpinned in the
 * graveyard. Searches visit the ordinary scenes first and the persistent one last.
 */
#include "engine/core/world.h"

namespace engine {

World::World()
    : persistent_(std::make_unique<Scene>("Persistent")),
      templates_(std::make_unique<Scene>("Templates")) {
  AddScene("Start");
}

World::~World() = default;

void World::Clear() {
  while (!scenes_.empty()) RemoveScene(*scenes_.back());
  for (Scene* scene : {persistent_.get(), templates_.get()})
    while (!scene->roots_.empty()) scene->roots_.back()->DestroyNow();
  FreeStep();
}

World& World::Current() { return *App::Current().world_; }

Scene& World::AddScene(std::string name) {
  scenes_.push_back(std::make_unique<Scene>(std::move(name)));
  if (!active_) active_ = scenes_.back().get();
  return *scenes_.back();
}

// The loop ends only because DestroyNow takes the object out of roots_, so front() is read anew
// each round.
void World::RemoveScene(Scene& scene) {
  while (!scene.roots_.empty()) scene.roots_.front()->DestroyNow();
  std::erase_if(scenes_, [&](const auto& each) { return each.get() == &scene; });
  if (active_ == &scene) active_ = scenes_.empty() ? persistent_.get() : scenes_.back().get();
}

Scene* World::FindScene(std::string_view name) {
  for (auto& scene : scenes_)
    if (scene->name == name) return scene.get();
  return nullptr;
}

std::vector<Scene*> World::Scenes() const {
  std::vector<Scene*> all;
  for (auto& scene : scenes_) all.push_back(scene.get());
  return all;
}

// --- searches -----------------------------------------------------------------------------------

namespace {

// Visits active objects, parents first, until `visit` returns true.
template <class F>
bool VisitActive(SceneObject& object, F& visit) {
  if (!object.IsActive()) return false;
  if (visit(object)) return true;
  for (SceneObject* child : object.Children())
    if (VisitActive(*child, visit)) return true;
  return false;
}

// Compares from the last name up through the parents. For "/A/B" the object must be named B; its
// parent is then tested against "/A", where the slash at 0 demands an object without a parent. For
// "A/B" the parent need only be named A, at any depth.
bool PathEndsAt(const SceneObject& object, std::string_view path) {
  size_t slash = path.rfind('/');
  if (slash == path.npos) return object.name == path;
  if (object.name != path.substr(slash + 1)) return false;
  if (slash == 0) return !object.Parent();
  return object.Parent() && PathEndsAt(*object.Parent(), path.substr(0, slash));
}

}  // namespace

template <class F>
void World::VisitObjects(F&& visit) {
  for (auto& scene : scenes_)
    for (SceneObject* root : scene->roots_)
      if (VisitActive(*root, visit)) return;
  for (SceneObject* root : persistent_->roots_)
    if (VisitActive(*root, visit)) return;
}

Ref<SceneObject> World::Find(std::string_view path) {
  Ref<SceneObject> found;
  VisitObjects([&](SceneObject& object) {
    if (!PathEndsAt(object, path)) return false;
    found = &object;
    return true;
  });
  return found;
}

std::vector<Ref<SceneObject>> World::FindAllWithTag(std::string_view tag) {
  std::vector<Ref<SceneObject>> all;
  VisitObjects([&](SceneObject& object) {
    if (object.tag == tag) all.push_back(&object);
    return false;
  });
  return all;
}

Ref<SceneObject> World::FindWithTag(std::string_view tag) {
  Ref<SceneObject> found;
  VisitObjects([&](SceneObject& object) {
    if (object.tag != tag) return false;
    found = &object;
    return true;
  });
  return found;
}

// --- steps --------------------------------------------------------------------------------------

void World::PhaseList::Add(Component* component, uint64_t order) {
  joining.push_back({order, component});
}

// Relies on entries being sorted by order. The entry is set to null, not erased, because Run may
// be walking the list. A component that left and joined again since the last merge has a null
// entry under its order, so the search falls through to joining.
void World::PhaseList::Remove(Component* component, uint64_t order) {
  auto at = std::lower_bound(entries.begin(), entries.end(), order,
                             [](const Entry& e, uint64_t wanted) { return e.order < wanted; });
  if (at != entries.end() && at->component == component) {
    at->component = nullptr;
    ++gone;
    return;
  }
  std::erase_if(joining, [&](const Entry& e) { return e.component == component; });
}

void World::PhaseList::Merge() {
  // Nulls must go before the merge: a component that joined again has the same order as its old
  // entry, and Remove finds only the first of equal orders.
  if (gone > 0) {
    std::erase_if(entries, [](const Entry& e) { return !e.component; });
    gone = 0;
  }
  if (joining.empty()) return;
  auto earlier = [](const Entry& a, const Entry& b) { return a.order < b.order; };
  std::sort(joining.begin(), joining.end(), earlier);
  // Entries 1, 2, 5 joined by 7, 8 need only an append; joined by 3 they need a real merge.
  if (entries.empty() || entries.back().order < joining.front().order) {
    entries.insert(entries.end(), joining.begin(), joining.end());
  } else {
    std::vector<Entry> merged(entries.size() + joining.size());
    std::merge(entries.begin(), entries.end(), joining.begin(), joining.end(), merged.begin(),
               earlier);
    entries = std::move(merged);
  }
  joining.clear();
}

template <void (Component::*step)()>
void World::PhaseList::Run() {
  // Only Merge moves the entries; one that leaves during the step is set to null.
  for (const Entry& entry : entries) {
    try {  // not by Try: to ask each for its name takes as long as a simple step
      if (entry.component) (entry.component->*step)();
    } catch (...) {
      // A component that left during its own step has already been set to null here.
      LogCurrentException(entry.component ? entry.component->GetClass().name : "component");
    }
  }
}

void World::Join(Component& component) {
  ++changes_;
  if (!component.started_) starting_.push_back(&component);
  const auto& phases = component.GetClass().phases;
  for (size_t i = 0; i < kPhaseCount; ++i)
    if (phases[i]) phases_[i].Add(&component, component.order_);
}

void World::Leave(Component& component) {
  ++changes_;
  const auto& phases = component.GetClass().phases;
  for (size_t i = 0; i < kPhaseCount; ++i)
    if (phases[i]) phases_[i].Remove(&component, component.order_);
}

void World::RunStarts() {
  // Indexed because OnStarted may join further components; those are started in this same pass.
  for (size_t i = 0; i < starting_.size(); ++i) {
    Component* component = starting_[i].Get();
    // A component that joined twice before its start is listed twice. Setting started_ before the
    // call skips the second entry, and a start that throws is not repeated.
    if (!component || component->started_ || !component->awake_) continue;
    component->started_ = true;
    Try(component->GetClass().name, [&] { component->OnStarted(); });
  }
  starting_.clear();
}

void World::FixedStep() { phases_[kFixedFrame].Run<&Component::OnFixedFrame>(); }

void World::UpdateStep() {
  // Starts come before the merge so that components which join during OnStarted still get OnFrame
  // in this frame.
  RunStarts();
  for (PhaseList& phase : phases_) phase.Merge();
  phases_[kFrame].Run<&Component::OnFrame>();
}

void World::AnimateStep() { phases_[kAnimate].Run<&Component::OnAnimate>(); }
void World::LateStep() { phases_[kLateFrame].Run<&Component::OnLateFrame>(); }

void World::DestroyStep() {
  for (size_t i = 0; i < destroyLater_.size(); ++i)
    if (Ref<SceneObject> object = destroyLater_[i]) object->DestroyNow();
  destroyLater_.clear();
}

void World::FreeStep() {
  // Moves pinned objects to the front: with only the first and third of three pinned, kept ends at
  // 2 and the second is deleted. Pinned ones are tested again at the next call.
  size_t kept = 0;
  for (size_t i = 0; i < graveyard_.size(); ++i) {
    if (graveyard_[i]->IsPinned())
      graveyard_[kept++] = graveyard_[i];
    else
      delete graveyard_[i];
  }
  graveyard_.resize(kept);
}

}  // namespace engine
