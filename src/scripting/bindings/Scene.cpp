/*
 * Gives scripts GameObject and Component: finding, creating, copying and destroying. Searches
 * combine a place to look (Here, Below, Above or the whole world) with a filter by component type
 * or by script class. Creation checks its input before it makes anything. Destruction is the
 * careful part: DestroyValue runs through a row of refusals that keep the battle playable, then
 * LetGo frees the soldiers involved, Forget removes the object from lists, and only then is it
 * destroyed.
 */
#include "engine/scene/Scene.h"
#include "ai/squads/Order.h"
#include "ai/squads/Squad.h"
#include "ai/ways/Ladder.h"
#include "battle/ActorManager.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Class.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Selectable.h"
#include "places/SpawnPoint.h"
#include "player/FpsActorController.h"
#include "player/PlayerFpParent.h"
#include "scripting/Creations.h"
#include "scripting/Expose.h"
#include "scripting/Limits.h"
#include "scripting/Running.h"
#include "scripting/ScriptError.h"
#include "scripting/ScriptedBehaviour.h"
#include "scripting/bindings/Arithmetic.h"
#include "scripting/bindings/Bindings.h"
#include "scripting/console/ScriptConsole.h"
#include "soldiers/Actor.h"
#include "soldiers/ActorController.h"
#include "soldiers/Seat.h"
#include "soldiers/body/ActiveRaggy.h"
#include "ui/hud/IngameUi.h"
#include "vehicles/TurretSpawner.h"
#include "vehicles/Vehicle.h"
#include "vehicles/guns/MountedWeapon.h"

#include <algorithm>
#include <iterator>

// The order matters: CreatePrimitive uses the number as an index into its list of meshes.
enum class PrimitiveType
{
    Sphere,
    Capsule,
    Cylinder,
    Cube,
    Plane,
    Quad
};
// These names also become the names of the objects that CreatePrimitive makes.
static void Describe(Enum<PrimitiveType>& type)
{
    type.Value("Sphere", PrimitiveType::Sphere)
        .Value("Capsule", PrimitiveType::Capsule)
        .Value("Cylinder", PrimitiveType::Cylinder)
        .Value("Cube", PrimitiveType::Cube)
        .Value("Plane", PrimitiveType::Plane)
        .Value("Quad", PrimitiveType::Quad);
}

/// For whoever sends messages by name. Scripts call methods instead.
enum class SendMessageOptions
{
    RequireReceiver,
    DontRequireReceiver
};
static void Describe(Enum<SendMessageOptions>& type)
{
    type.Value("RequireReceiver", SendMessageOptions::RequireReceiver);
    type.Value("DontRequireReceiver", SendMessageOptions::DontRequireReceiver);
}

namespace
{
// Where a component is looked for.
using Search = std::vector<Component*>(const GameObject& object, ComponentKind kind);

// Keeps the order in which the object lists its components, so First<Here> returns the earliest
// match.
std::vector<Component*> Here(const GameObject& object, ComponentKind kind)
{
    std::vector<Component*> found = object.GetComponents();
    std::erase_if(found, [&](Component* component) { return !kind(*component); });
    return found;
}
std::vector<Component*> Below(const GameObject& object, ComponentKind kind)
{
    return object.FindAllInChildren(kind);
}
// Starts with the object itself and climbs to the root. The nearest match therefore comes first,
// which is what First<Above> returns.
std::vector<Component*> Above(const GameObject& object, ComponentKind kind)
{
    std::vector<Component*> found;
    for (const Transform* place = &object.GetTransform(); place; place = place->GetParent())
        std::ranges::copy(Here(place->GetGameObject(), kind), std::back_inserter(found));
    return found;
}

// Script types can share one C++ class, as SkinnedMeshRenderer does with MeshRenderer. The class
// has already been matched by the search, so for types marked isOne IsOfKind has to sort out the
// rest.
std::vector<Component*> PickKind(std::vector<Component*> found, const ScriptType& type)
{
    if (type.isOne)
        std::erase_if(found, [&](const Component* component) { return !IsOfKind(*component, type); });
    return found;
}
// A missing type or one that isn't a component gives an empty list, not an error. The test comes
// first because type->info is read right after it.
std::vector<Component*> Pick(Search* search, const GameObject& object, const ScriptType* type)
{
    return type && type->isComponent ? PickKind(search(object, *type->info), *type)
                                     : std::vector<Component*>();
}
/// The instances of a script class among some behaviours.
std::vector<ScriptValue> PickScripts(const std::vector<Component*>& behaviours, const ScriptTable& prototype)
{
    // The cast is unchecked, so callers must pass only ScriptedBehaviours; both get their list by
    // searching for that class. What is returned is each script's own Lua value, not the
    // component.
    std::vector<ScriptValue> found;
    for (Component* component : behaviours)
        if (const auto& script = static_cast<const ScriptedBehaviour&>(*component); script.IsOf(prototype))
            found.push_back(script.GetSelf());
    return found;
}

template <Search* search>
std::vector<Component*> All(const GameObject& object, const ScriptType* type)
{
    return Pick(search, object, type);
}
// Builds the full list and takes its head, so it always agrees with All on the order. No match
// gives nullptr.
template <Search* search>
Component* First(const GameObject& object, const ScriptType* type)
{
    const std::vector<Component*> found = Pick(search, object, type);
    return found.empty() ? nullptr : found[0];
}
template <Search* search>
std::vector<ScriptValue> AllScripts(const GameObject& object, const ScriptTable& prototype)
{
    return PickScripts(search(object, *classOf<ScriptedBehaviour>), prototype);
}
// An empty ScriptValue stands for no match here, as nullptr does in First.
template <Search* search>
ScriptValue FirstScript(const GameObject& object, const ScriptTable& prototype)
{
    const std::vector<ScriptValue> found = AllScripts<search>(object, prototype);
    return found.empty() ? ScriptValue() : found[0];
}

/// What outlives the battle is the game's own. Scripts never get it, and lists shall have no gaps.
template <class T>
std::vector<T> LeaveOutKept(std::vector<T> found)
{
    // Works for plain pointers and for Ref alike, since both are dereferenced the same way. None
    // of the elements may be null.
    std::erase_if(found, [](const T& object) { return Scene::IsKept(*object); });
    return found;
}

// Kept objects are dropped before PickKind, so FindFirst, which takes the head of this list, can't
// return one either.
std::vector<Component*> FindAll(const ScriptType* type)
{
    return type && type->isComponent ? PickKind(LeaveOutKept(World::FindAll(*type->info)), *type)
                                     : std::vector<Component*>();
}
std::vector<ScriptValue> FindAllScripts(const ScriptTable& prototype)
{
    return PickScripts(World::FindAll(*classOf<ScriptedBehaviour>), prototype);
}
Component* FindFirst(const ScriptType* type)
{
    const std::vector<Component*> found = FindAll(type);
    return found.empty() ? nullptr : found[0];
}
ScriptValue FindFirstScript(const ScriptTable& prototype)
{
    const std::vector<ScriptValue> found = FindAllScripts(prototype);
    return found.empty() ? ScriptValue() : found[0];
}

// Both tag functions go through here, so a single object is filtered just like a list.
std::vector<Ref<GameObject>> FindTagged(const std::string& tag)
{
    return LeaveOutKept(GameObject::FindAllWithTag(tag));
}
Ref<GameObject> PickFirst(const std::vector<Ref<GameObject>>& found)
{
    return found.empty() ? nullptr : found[0];
}

/// Whatever shows on a canvas needs a rectangle instead of a mere place.
bool NeedsRectangle(const ScriptType* type)
{
    // Inherits also covers derived classes, so anything built on Graphic or Selectable counts.
    // type must not be null; CreateWith checks that before it asks.
    const auto kinds = {classOf<RectTransform>, classOf<Canvas>,     classOf<CanvasGroup>,
                        classOf<Graphic>,       classOf<Selectable>, classOf<ScrollRect>};
    return std::ranges::any_of(kinds, [&](const ClassInfo* kind) { return type->info->Inherits(kind); });
}

GameObject& CreateRectangle(const std::string& name)
{
    // The template is read once and reused. The test below reads it again should the reference
    // ever be empty.
    static Ref<GameObject> pattern;
    if (!pattern)
        pattern = ReadTemplate(R"({"transform": "RectTransform"})", "a rectangle");
    // Each caller gets a copy, so naming or changing it leaves the pattern alone.
    GameObject& made = Instantiate(*pattern);
    made.name = name;
    return made;
}

// Makes an object with the given components in the order of the list, on a rectangle if any of
// them needs one.
GameObject& CreateWith(const std::string& name, const std::vector<const ScriptType*>& components)
{
    // All types are checked before anything is created, so a bad entry at the end of the list
    // leaves no half-built object in the scene.
    for (const ScriptType* type : components)
        if (!type || !type->isComponent || !type->info->create)
            throw ScriptError("not a valid type");
    // Must be settled before creation, because the object comes with its transform. A list with
    // just a Canvas is enough to get a RectTransform.
    const bool isFlat = std::ranges::any_of(components, NeedsRectangle);
    GameObject& made = isFlat ? CreateRectangle(name) : GameObject::Create(name);
    for (const ScriptType* type : components)
        if (!type->info->Inherits(classOf<Transform>)) // it has one
            MakeOfKind(made.AddComponent(const_cast<ClassInfo*>(type->info)), *type);
    return made;
}

GameObject& CreatePrimitive(PrimitiveType type)
{
    // Indexed by PrimitiveType, so the six entries follow its order. Plane and Quad have no mesh
    // of their own and reuse the cube, flattened by the scale below.
    constexpr const char* meshes[] = {"sphere", "capsule", "cylinder", "cube", "cube", "cube"};
    const int number = static_cast<int>(type);
    GameObject& made = GameObject::Create(TypeFor(TypeTag<PrimitiveType>()).ToText(&type));
    // A plane is 10 by 10 and 0.01 high; a quad is 1 by 1 and 0.01 deep, so it stands upright. The
    // other shapes keep their scale.
    if (type == PrimitiveType::Plane || type == PrimitiveType::Quad)
        made.GetTransform().SetLocalScale(type == PrimitiveType::Plane ? Vector3(10, 0.01f, 10)
                                                                       : Vector3(1, 1, 0.01f));
    auto& renderer = made.AddComponent<MeshRenderer>();
    renderer.mesh = Content::Get<Mesh>(std::string("meshes/") + meshes[number]);
    // Comes after the mesh is assigned, so that the renderer takes up the new one.
    renderer.Refresh();
    if (type == PrimitiveType::Sphere)
        made.AddComponent<SphereCollider>();
    else if (type == PrimitiveType::Capsule)
    {
        // The height is set on the component after it was added, so Refresh is needed for the
        // collider to follow.
        CapsuleCollider& form = made.AddComponent<CapsuleCollider>();
        form.height = 1;
        form.Refresh();
    }
    else
        made.AddComponent<BoxCollider>();
    return made;
}

/// Objects lie outside of Lua's memory, so each of them counts as work.
int CountObjects(const GameObject& object)
{
    // Counts the object and everything below it: a parent with three childless children gives 4.
    int count = 1;
    for (const Transform* child : object.GetTransform().GetChildren())
        count += CountObjects(child->GetGameObject());
    return count;
}

/// Nobody can be there twice: the crew of a vehicle stays with the original.
GameObject& Copy(const GameObject& original)
{
    // Charged before the copy is made, at 20 steps an object, so a parent with three children
    // costs 80. A script that copies in a loop meets its limit before the memory is spent.
    CountSteps(Running::now, 20 * CountObjects(original));
    // Templates outside a scene and objects without soldiers need no special care and are copied
    // directly.
    if (!original.FindScene() || !original.FindInChildren<Actor>(true))
        return Instantiate(original);
    // A soldier below a vehicle is its crew and can be left out of the copy. Without a vehicle the
    // soldier would be the thing copied, so this refuses.
    if (!original.FindInChildren<Vehicle>(true))
        throw ScriptError("soldiers can't be copied, but ActorManager.CreateAIActor brings more of them");
    // The copy is made under an inactive parent, so the copied crew isn't active in the battle
    // during the moment it exists.
    GameObject& workshop = GameObject::Create("Workshop");
    workshop.SetActive(false);
    GameObject& copy = Instantiate(original, {.parent = &workshop.GetTransform()});
    // DestroyNow and not Destroy: the crew must be gone before the copy leaves the workshop and
    // becomes active.
    for (const Ref<Actor>& soldier : copy.FindAllInChildren<Actor>(true))
        DestroyNow(soldier->GetGameObject());
    if (const Ref<PlayerFpParent> view = copy.FindInChildren<PlayerFpParent>(true))
        DestroyNow(view->GetGameObject()); // the player looked out of it
    // Has to come before the workshop is destroyed, or the copy would go with it.
    copy.GetTransform().SetParent(nullptr);
    Destroy(workshop);
    return copy;
}

/// Templates, sounds and the like serve later battles as well.
bool IsContent(const Object& object)
{
    // A component counts as content if it has a path but its object is in no scene. For a whole
    // object the missing scene is enough, and for anything else, such as a sound or a material, a
    // known content path decides.
    if (const auto* const part = dynamic_cast<const Component*>(&object))
        return !part->GetPath().empty() && !part->GetGameObject().FindScene();
    const auto* const whole = dynamic_cast<const GameObject*>(&object);
    return whole ? !whole->FindScene() : !Content::FindPath(object).empty();
}

/// All of a kind that go with an object or a component.
template <class T>
std::vector<Ref<T>> FindLost(Object& removed)
{
    // A whole object loses every T below it, while a component takes only itself along, and only
    // if it is a T. Anything else gives an empty list.
    if (const auto* const whole = dynamic_cast<const GameObject*>(&removed))
        return whole->FindAllInChildren<T>(true);
    auto* const part = dynamic_cast<T*>(&removed);
    return part ? std::vector<Ref<T>>{*part} : std::vector<Ref<T>>();
}

bool GoesWith(const Object& removed, const Component& part)
{
    // The same question as in FindLost, asked about one known part: would it vanish together with
    // what is removed?
    const auto* const whole = dynamic_cast<const GameObject*>(&removed);
    return whole ? part.GetTransform().IsChildOf(whole->GetTransform()) : &removed == &part;
}

/// Whoever sits in it, fires it or climbs it lets go first. Without the player's soldier the battle would
/// stand still.
void LetGo(Object& removed)
{
    // Collected first because isNeeded compares against it.
    const std::vector<Ref<Seat>> seats = FindLost<Seat>(removed);
    // The player's soldier counts as needed unless he sits in one of the seats being removed. Then
    // he is let out below and stays in the battle, so the vehicle he drives can still be
    // destroyed.
    const auto isNeeded = [&](const Ref<Actor>& actor) {
        return !actor->aiControlled && std::ranges::find(seats, actor->seat) == seats.end();
    };
    // Thrown before anyone is moved, so a refusal changes nothing.
    if (std::ranges::any_of(FindLost<Actor>(removed), isNeeded) ||
        std::ranges::any_of(FindLost<ActorController>(removed), &ActorController::IsPlayer))
        throw ScriptError("a battle needs the player, but he can be killed");
    // Seated soldiers lie below the vehicle in the hierarchy, as Copy shows, so anyone still
    // sitting would be destroyed with it.
    for (const Ref<Seat>& seat : seats)
        if (seat->occupant)
            seat->occupant->LeaveSeat(false);
    // Holsters only if this gun is the one in use; a user who has switched to another weapon keeps
    // that one.
    for (const Ref<MountedWeapon>& gun : FindLost<MountedWeapon>(removed))
        if (gun->user && gun->user->activeWeapon == Ref<Weapon>(gun))
            Ref<Actor>(gun->user)->HolsterActiveWeapon();
    // Ladders keep no list of climbers here, so every soldier is asked which ladder he is on.
    for (const Ref<Ladder>& ladder : FindLost<Ladder>(removed))
        ActorManager::instance->EachActor([&](Fighter& actor) {
            if (actor.ladder == ladder)
                Ref<Actor>(Ref<Fighter>(actor))->ExitLadder();
        });
}

/// Whatever it belonged to goes on without it.
void Forget(Object& removed)
{
    // The seat's vehicle and the one found above it are usually the same; erasing twice does no
    // harm. A vehicle that goes as well is skipped, as its list no longer matters.
    for (const Ref<Seat>& seat : FindLost<Seat>(removed))
        for (const Ref<Vehicle>& vehicle : {seat->vehicle, seat->GetGameObject().FindInParents<Vehicle>()})
            if (vehicle && !GoesWith(removed, *vehicle)) // a hidden one has never woken its seats
                std::erase(vehicle->seats, seat);
    // Spawn points hold references to their turret spawners, so each point is searched for the one
    // that goes.
    for (const Ref<TurretSpawner>& spawner : FindLost<TurretSpawner>(removed))
        for (const Ref<SpawnPoint>& point : ActorManager::instance->spawnPoints)
            std::erase(point->turretSpawners, spawner);
}

/// A piece of what the game itself has put there and goes on using, not of what a script has hung on it, nor
/// of a weapon that he holds.
template <class Owner>
bool IsPieceOf(Object& removed)
{
    // Accepts a component or a whole object. For anything else place stays null, no owner is found
    // and the answer is false.
    const auto* const part = dynamic_cast<const Component*>(&removed);
    const auto* const place = part ? &part->GetGameObject() : dynamic_cast<const GameObject*>(&removed);
    const Ref<Owner> owner = place ? place->FindInParents<Owner>() : Ref<Owner>();
    // A weapon matters only if it lies below the owner, for then the piece belongs to the weapon.
    // One that is further up doesn't count.
    const Ref<Weapon> weapon = owner ? place->FindInParents<Weapon>() : Ref<Weapon>();
    return owner && (!weapon || !weapon->GetTransform().IsChildOf(owner->GetTransform())) &&
           !Creations::Contain(place->GetTransform());
}

void Hide(Object& shown)
{
    // For a component only that component is switched off. The other cast is unchecked and relies
    // on IsPieceOf having said yes, which it does only for components and game objects.
    if (auto* const part = dynamic_cast<Component*>(&shown))
        part->SetEnabled(false);
    else
        static_cast<GameObject&>(shown).SetActive(false);
}

/// What a soldier can neither fall nor die without.
bool IsLimb(Object& removed)
{
    const auto* const part = dynamic_cast<const Component*>(&removed);
    const auto* const place = part ? &part->GetGameObject() : dynamic_cast<const GameObject*>(&removed);
    const Ref<ActiveRaggy> body = place ? place->FindInParents<ActiveRaggy>() : Ref<ActiveRaggy>();
    // Soldiers may lack some of these pieces, so an empty reference counts as not lost.
    const auto isLost = [&](const auto& piece) { return piece && GoesWith(removed, *piece); };
    // A body without an Actor beside it isn't protected and can be taken apart.
    const Ref<Actor> soldier = body ? body->FindComponent<Actor>() : Ref<Actor>();
    // Removing the whole body isn't losing a limb. The question is only whether a renderer, the
    // animator, a collider, a rigidbody or a bone would go while the body stays.
    return soldier && !GoesWith(removed, *body) &&
           (isLost(soldier->skinnedRenderer) || isLost(soldier->skinnedRendererRagdoll) ||
            isLost(soldier->parachuteRenderer) || isLost(body->animator) ||
            std::ranges::any_of(body->animatedColliders, isLost) ||
            std::ranges::any_of(body->rigidbodies, isLost) || std::ranges::any_of(body->GetBones(), isLost));
}

/// What a component names in a field of such a type.
template <class Named>
const Named* FindNamed(const Component& part, const FieldInfo& field)
{
    // The types are compared by address, so only a field of exactly this type matches. Properties
    // are left out because the result points straight at the field inside the component.
    const bool isNamed = !field.IsProperty() && field.type == &TypeFor(TypeTag<Named>());
    return isNamed ? static_cast<const Named*>(field.In(&part)) : nullptr;
}

/// A gun, a camera or another part that stays on the vehicle turns it, or follows it.
bool IsFollowed(Object& removed)
{
    // Only whole objects are tested. A single component leaves its transform in place, so nothing
    // that follows the transform is hurt.
    const auto* const place = dynamic_cast<const GameObject*>(&removed);
    const Ref<Vehicle> vehicle = place ? place->FindInParents<Vehicle>() : Ref<Vehicle>();
    if (!vehicle || GoesWith(removed, *vehicle) || place->FindComponent<Seat>() ||
        place->FindComponent<MountedWeapon>())
        return false; // whole guns and seats may go
    const auto isLost = [&](const Ref<Transform>& named) { return named && GoesWith(removed, *named); };
    bool isFollowed = false;
    // Looks through the fields of every component that would stay on the vehicle, so new component
    // classes are covered without being named here.
    for (const Component* part : vehicle->GetGameObject().FindAllInChildren(&IsA<Component>, true))
        if (!GoesWith(removed, *part))
            part->GetClass().EachField([&](const FieldInfo& field) {
                // A transform can be named alone or in a list, and both have to be checked. Either
                // pointer is null if the field has another type.
                const auto* const one = FindNamed<Ref<Transform>>(*part, field);
                const auto* const many = FindNamed<std::vector<Ref<Transform>>>(*part, field);
                isFollowed |= (one && isLost(*one)) || (many && std::ranges::any_of(*many, isLost));
            });
    return isFollowed;
}

bool IsEyeOfVehicle(const Object& removed)
{
    // Catches the Camera component itself; whole objects are left to IsFollowed.
    const auto* const eye = dynamic_cast<const Camera*>(&removed);
    return eye && eye->GetGameObject().FindInParents<Vehicle>();
}

void DestroyValue(const ScriptValue& value)
{
    // A script instance is a Lua table and has to be traced to its behaviour; everything else is
    // looked up as an engine object.
    Object* object = value.IsTable() ? ScriptedBehaviour::Find(value) : FindObject(value);
    if (!object)
        throw ScriptError("can't destroy Lua value: " + value.ToText());
    // These are neither components nor game objects, so the tests below wouldn't stop them.
    if (dynamic_cast<const Squad*>(object) || dynamic_cast<const Order*>(object))
        throw ScriptError("a battle needs all its squads and orders");
    // Destroying a soldier, controller or vehicle component is taken as a wish to destroy its
    // whole object. It must happen before the other tests, which then judge what will really go.
    if (const auto* const part = dynamic_cast<const Component*>(object);
        part && (IsA<Actor>(*part) || IsA<ActorController>(*part) || IsA<Vehicle>(*part)))
        object = &part->GetGameObject(); // half a soldier or vehicle would hold the others up
    if (IsContent(*object))
        throw ScriptError("later battles need this as well, but copies can be destroyed");
    // Read only now because object may have been replaced just above.
    const auto* const whole = dynamic_cast<const GameObject*>(object);
    // Logs and returns instead of throwing, so here the script carries on after the call.
    if (whole && whole->tag == "No Destroy")
        return ScriptConsole::LogError("Object " + whole->name + " is tagged '" + whole->tag +
                                       "' and cannot be destroyed.");
    // A whole object is searched for spawn points at any depth, so a parent that contains one is
    // refused too.
    if (whole ? bool(whole->FindInChildren<SpawnPoint>(true)) : dynamic_cast<SpawnPoint*>(object) != nullptr)
        throw ScriptError("a battle needs all its places, but SetActive(false) hides one");
    // Covers things that hang below the player as well, except weapons he holds and what a script
    // has added.
    if (IsPieceOf<FpsActorController>(*object) || IsPieceOf<PlayerFpParent>(*object))
        throw ScriptError("a battle needs the player, but he can be killed");
    if (IsLimb(*object))
        throw ScriptError("a soldier needs all his limbs");
    if (IsFollowed(*object) || IsEyeOfVehicle(*object))
        throw ScriptError("other parts of the vehicle need it, but it can be switched off");
    if (const auto* const body = dynamic_cast<const Rigidbody*>(object);
        body && body->FindComponent<Vehicle>())
        throw ScriptError("a vehicle needs its rigidbody, but isKinematic stops it");
    // Hidden instead of refused: the script gets the look it asked for and the object remains.
    if (IsPieceOf<IngameUi>(*object)) // the game goes on writing into it
        return Hide(*object);
    // LetGo can still throw, so it comes before Forget, which changes lists. Both need the object
    // intact, so Destroy is last.
    LetGo(*object);
    Forget(*object);
    Destroy(*object);
}
} // namespace

void ExposeScene()
{
    // Enums and the base class come first, ahead of the GameObject table whose functions use them.
    Expose<PrimitiveType>("PrimitiveType");
    Expose<SendMessageOptions>("SendMessageOptions");
    // name, tag and CompareTag belong to the game object, so setting them on one component changes
    // them for all its neighbours.
    ExposeBase<Component>("Component") = {
        {"gameObject", &Component::GetGameObject},
        {"transform", &Component::GetTransform},
        {"name", [](const Component& component) { return component.GetGameObject().name; },
         [](Component& component, const std::string& name) { component.GetGameObject().name = name; }},
        {"tag", [](const Component& component) { return component.GetGameObject().tag; },
         [](Component& component, const std::string& tag) { component.GetGameObject().tag = tag; }},
        {"enabled", &Component::IsEnabled, &Component::SetEnabled},
        {"isActiveAndEnabled", &Component::IsActiveAndEnabled},
        {"CompareTag(tag)", [](const Component& component,
                               const std::string& tag) { return component.GetGameObject().tag == tag; }},
        {"GetHashCode()", [](const Component& component) { return component.GetId(); }},
        {"Equals(other)", AreSame},
        {"ToString()", &Component::GetPath},
    };
    Expose<Behaviour>("MonoBehaviour");

    // Most searches are bound twice under one name: once for a component type, once for a script
    // class given as its prototype table. The template argument Here, Below or Above picks where
    // to look, so a new place needs only another Search function. Instantiate and Destroy lead to
    // Copy and DestroyValue, so scripts can't get round their checks and step counts through this
    // table.
    Expose<GameObject>("GameObject") = {
        {"GameObject()", []() -> GameObject& { return GameObject::Create("New Game Object"); }},
        {"GameObject(name)", [](const std::string& name) -> GameObject& { return GameObject::Create(name); }},
        {"GameObject(name, components)", CreateWith},
        {"name tag"},
        {"layer", [](const GameObject& object) { return static_cast<int>(object.GetLayer()); },
         [](GameObject& object, int layer) { object.SetLayer(ToLayer(layer)); }},
        {"activeSelf", &GameObject::IsActiveSelf},
        {"activeInHierarchy", &GameObject::IsActive},
        {"gameObject", [](GameObject& object) -> GameObject& { return object; }},
        {"transform", &GameObject::GetTransform},
        {"SetActive(value)", &GameObject::SetActive},
        {"CompareTag(tag)",
         [](const GameObject& object, const std::string& tag) { return object.tag == tag; }},
        {"GetComponent(type)", First<Here>},
        {"GetComponent(prototype)", FirstScript<Here>},
        {"GetComponents(type)", All<Here>},
        {"GetComponents(prototype)", AllScripts<Here>},
        {"GetComponentInChildren(type)", First<Below>},
        {"GetComponentInChildren(prototype)", FirstScript<Below>},
        {"GetComponentsInChildren(type)", All<Below>},
        {"GetComponentsInChildren(prototype)", AllScripts<Below>},
        {"GetComponentInParent(type)", First<Above>},
        {"GetComponentInParent(prototype)", FirstScript<Above>},
        {"GetComponentsInParent(type)", All<Above>},
        {"GetComponentsInParent(prototype)", AllScripts<Above>},
        {"ToString()", [](const GameObject& object) { return object.name; }},
        {"Find(name)",
         [](const std::string& name) { return PickFirst(LeaveOutKept(GameObject::FindAll(name))); }},
        {"FindGameObjectWithTag(tag)", [](const std::string& tag) { return PickFirst(FindTagged(tag)); }},
        {"FindGameObjectsWithTag(tag)", FindTagged},
        {"FindObjectOfType(type)", FindFirst},
        {"FindObjectOfType(prototype)", FindFirstScript},
        {"FindObjectsOfType(type)", FindAll},
        {"FindObjectsOfType(prototype)", FindAllScripts},
        {"CreatePrimitive(type)", CreatePrimitive},
        {"Instantiate(template)", Copy},
        {"Destroy(value)", DestroyValue},
        {"GetTypeFromUserData(userData)", [](const ScriptType* type) { return type; }},
    };
}
