/*
 * Keeps a Bullet collision world in step with the enabled colliders, answers ray, sphere and
 * capsule queries against it, and tells trigger contacts. Enabling a collider adds a body and
 * disabling it takes the body out. Moves gather in Transform::WatchedMoves until FollowObjects
 * applies them at the start of a query or contact pass, so results fit the current places. Queries
 * collect into the shared Found list, which Deliver sorts and cuts to the caller's array.
 * TellContacts compares this pass with the remembered contacts to choose between begin, stay and
 * end.
 */
#include "engine/physics/Physics.h"

#include <algorithm>
#include <map>
#include <vector>

#include <BulletCollision/NarrowPhaseCollision/btGjkEpaPenetrationDepthSolver.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btVoronoiSimplexSolver.h>
#include <btBulletCollisionCommon.h>
#include <glm/gtc/quaternion.hpp>

#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"

namespace engine {

namespace {

Physics* current = nullptr;

btVector3 ToBullet(const Vec3& vector) {
    return {vector.x, vector.y, vector.z};
}
Vec3 FromBullet(const btVector3& vector) {
    return {vector.x(), vector.y(), vector.z()};
}

// What the world holds for one enabled collider. Object keeps raw pointers to Shape and, as its
// user pointer, to the Body itself, so a Body must stay at one address while the world knows it.
struct Body {
    engine::Collider* Collider;
    std::uint64_t Order;     // of creation
    std::uint64_t PlacedIn;  // the step
    std::unique_ptr<btConvexShape> Shape;
    btCollisionObject Object;
};

Body& BodyOf(const btCollisionObject* object) {
    return *static_cast<Body*>(object->getUserPointer());
}
Body& BodyOf(const btBroadphaseProxy* proxy) {
    return BodyOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
}

// The layer is the number of a bit: for layer 3 a mask of 8 gives 8 >> 3 & 1 = 1, and a mask of 4
// gives 0.
bool IsIn(std::uint32_t mask, const Body& body) {
    return mask >> body.Collider->Object().Layer() & 1;
}

// The places of a capsule's two ends as the turned and moved shape that the library wants.
btTransform CapsulePlace(const Vec3& a, const Vec3& b) {
    const Vec3 along = b - a;
    btTransform place(btQuaternion::getIdentity(), ToBullet((a + b) * 0.5f));
    // Ends that coincide have no direction, and normalizing a zero vector would give NaN. The
    // unturned place will do then, as a capsule without length is a sphere.
    if (glm::dot(along, along) > 0)
        place.setRotation(shortestArcQuat(btVector3(0, 1, 0), ToBullet(glm::normalize(along))));
    return place;
}

// How far two shapes are apart; negative when they lie in each other.
btPointCollector Closest(const btConvexShape& a, const btTransform& placeA, const btConvexShape& b,
                         const btTransform& placeB) {
    btVoronoiSimplexSolver simplex;
    // Takes over from the simplex solver when the shapes overlap, and supplies the negative
    // distance that the callers compare with zero.
    btGjkEpaPenetrationDepthSolver depth;
    btGjkPairDetector detector(&a, &b, &simplex, &depth);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = placeA;
    input.m_transformB = placeB;
    btPointCollector result;
    detector.getClosestPoints(input, result, nullptr);
    return result;
}

bool DoTouch(const Body& a, const Body& b) {
    const btPointCollector result =
        Closest(*a.Shape, a.Object.getWorldTransform(), *b.Shape, b.Object.getWorldTransform());
    return result.m_hasResult && result.m_distance <= 0;
}

// A trigger and what is in it.
struct Contact {
    // Comes first, so the default comparison sorts by the trigger's number and then by the
    // other's: {2, 9} goes before {3, 1}. The binary searches below rely on this order.
    std::pair<std::uint64_t, std::uint64_t> Order;
    Collider* Trigger;
    Collider* Other;

    static Contact Between(const Body& trigger, const Body& other) {
        return {{trigger.Order, other.Order}, trigger.Collider, other.Collider};
    }
    friend auto operator<=>(const Contact&, const Contact&) = default;
};

// Results are few; the order must not depend on the tree that holds the colliders.
int Deliver(std::vector<Hit>& found, std::span<Hit> hits, const auto& orderOf) {
    std::sort(found.begin(), found.end(), [&](const Hit& a, const Hit& b) {
        return a.Distance != b.Distance ? a.Distance < b.Distance : orderOf(a) < orderOf(b);
    });
    // Sorting comes before cutting, so a short array loses the farthest hits: five found with room
    // for three gives the nearest three and returns 3.
    const std::size_t count = std::min(found.size(), hits.size());
    std::copy_n(found.begin(), count, hits.begin());
    return static_cast<int>(count);
}
}

struct Physics::Space {
    btDefaultCollisionConfiguration Configuration;
    btCollisionDispatcher Dispatcher{&Configuration};
    btDbvtBroadphase Broadphase;
    btCollisionWorld World{&Dispatcher, &Broadphase, &Configuration};
    std::map<const Collider*, std::unique_ptr<Body>> Bodies;
    std::uint64_t LastOrder = 0;
    std::vector<Hit> Found;
    std::vector<Contact> Contacts;
    std::uint64_t Step = 0;  // counts how often contacts were looked for

    void Place(Body& body);
    std::vector<Contact> FindContacts();
    void FollowObjects();

    auto OrderOf() const {
        return [this](const Hit& hit) { return Bodies.at(hit.Collider)->Order; };
    }

    // Calls `visit` for every body of the mask whose box meets the given one.
    template <class Visit>
    void VisitBox(const Vec3& low, const Vec3& high, std::uint32_t mask, Visit visit) {
        // The tree compares boxes, so a visited body may still be clear of the shape in question;
        // the callers follow up with Closest. Returning true goes on to the next body.
        struct Visitor : btBroadphaseAabbCallback {
            std::uint32_t Mask;
            Visit& Call;
            Visitor(std::uint32_t mask, Visit& call) : Mask(mask), Call(call) {}
            bool process(const btBroadphaseProxy* proxy) override {
                Body& body = BodyOf(proxy);
                if (IsIn(Mask, body))
                    Call(body);
                return true;
            }
        } visitor(mask, visit);
        Broadphase.aabbTest(ToBullet(low), ToBullet(high), visitor);
    }
};

Physics::Physics() : _space(std::make_unique<Space>()) {
    current = this;
    Transform::WatchedMoves().clear();
}
Physics::~Physics() {
    current = nullptr;
}
Physics& Physics::Current() {
    return *current;
}

// Builds the shape anew from the collider's fields and the object's scale, and stamps the body as
// moved for the coming FindContacts. For a body that is in the world already, updateSingleAabb
// must follow, or the tree keeps the old box.
void Physics::Space::Place(Body& body) {
    body.PlacedIn = Step;
    const Transform& place = std::as_const(body.Collider->Object()).Place();
    const Vec3 scale = glm::abs(place.WorldScale());
    Vec3 centre{0};
    btVector3 size(1, 1, 1);
    if (const auto* box = dynamic_cast<const BoxCollider*>(body.Collider)) {
        centre = box->Center;
        size = ToBullet(glm::abs(box->Size) * 0.5f * scale);
    } else if (const auto* capsule = dynamic_cast<const CapsuleCollider*>(body.Collider)) {
        centre = capsule->Center;
        const float radius = capsule->Radius * std::max(scale.x, scale.z);
        // Half the straight part: Height 2 and Radius 0.5 at scale 1 give 1 - 0.5 = 0.5, doubled
        // to 1 below because btCapsuleShape's height leaves out the round ends. A height under
        // twice the radius gives 0, a sphere.
        size = {radius, std::max(0.0f, capsule->Height * scale.y * 0.5f - radius), radius};
    }
    if (dynamic_cast<const CapsuleCollider*>(body.Collider))
        body.Shape = std::make_unique<btCapsuleShape>(size.x(), size.y() * 2);
    else {
        body.Shape = std::make_unique<btBoxShape>(size);
        body.Shape->setMargin(0);  // flat and tiny boxes would grow by it
        static_cast<btBoxShape&>(*body.Shape).setImplicitShapeDimensions(size);
    }
    const Quat rotation = place.Rotation();
    body.Object.setCollisionShape(body.Shape.get());
    body.Object.setWorldTransform(
        btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w), ToBullet(place.ToWorld(centre))));
}

void Physics::Space::FollowObjects() {
    auto& moved = Transform::WatchedMoves();
    if (moved.empty())
        return;
    // Takes the list away before working through it, which leaves an empty one for new moves.
    // Components of other types cast to null, which Bodies doesn't hold, so they are passed over
    // just as disabled colliders are.
    for (const auto& object : std::exchange(moved, {}))
        if (object)
            for (const auto& component : object->Components())
                if (const auto found = Bodies.find(dynamic_cast<const Collider*>(component.get()));
                    found != Bodies.end()) {
                    Place(*found->second);
                    World.updateSingleAabb(&found->second->Object);
                }
}

void Physics::Add(Collider& collider) {
    auto body = std::make_unique<Body>();
    body->Collider = &collider;
    // Counts from 1 and is given anew at each enabling, so a collider that was switched off and on
    // goes behind the others in ties.
    body->Order = ++_space->LastOrder;
    body->Object.setUserPointer(body.get());
    _space->Place(*body);
    collider.Place().Watch();
    const int group = collider.IsTrigger ? 1 : 2;
    // 3 - group names the opposite group: a trigger (1) gets mask 2, a solid collider (2) gets
    // mask 1. The broadphase then pairs neither two solids nor two triggers, and FindContacts can
    // count on one of each.
    _space->World.addCollisionObject(&body->Object, group, 3 - group);  // triggers meet solid colliders only
    _space->Bodies.emplace(&collider, std::move(body));
}

void Physics::Remove(Collider& collider) {
    const auto found = _space->Bodies.find(&collider);
    if (found == _space->Bodies.end())
        return;
    std::vector<Ref<Collider>> left;
    // The contacts go before any handler runs, so that a TellContacts under way finds them missing
    // from Contacts and doesn't tell them as present. Triggers that held this collider are told of
    // the end; a trigger that is itself removed isn't.
    std::erase_if(_space->Contacts, [&](const Contact& contact) {
        if (contact.Other == &collider)
            left.emplace_back(contact.Trigger);
        return contact.Trigger == &collider || contact.Other == &collider;
    });
    for (const auto& trigger : left)
        if (trigger)
            for (const auto& component : trigger->Object().Components())
                if (component->IsActive())
                    component->OnContactEnd(collider);
    _space->World.removeCollisionObject(&found->second->Object);
    _space->Bodies.erase(found);
}

void Physics::Update(Collider& collider) {
    if (const auto found = _space->Bodies.find(&collider); found != _space->Bodies.end()) {
        _space->Place(*found->second);
        _space->World.updateSingleAabb(&found->second->Object);
    }
}

int Physics::RayCast(const Ray& ray, float distance, std::uint32_t mask, std::span<Hit> hits) {
    _space->FollowObjects();
    struct Collect : btCollisionWorld::RayResultCallback {
        std::uint32_t Mask;
        float Distance;
        const Ray& From;
        std::vector<Hit>& Found;
        Collect(std::uint32_t mask, float distance, const Ray& from, std::vector<Hit>& found)
            : Mask(mask), Distance(distance), From(from), Found(found) {}
        // Replaces the library's test by group, so triggers and solid colliders both count and the
        // layer mask alone decides.
        bool needsCollision(btBroadphaseProxy* proxy) const override { return IsIn(Mask, BodyOf(proxy)); }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isWorldNormal) override {
            btVector3 normal = result.m_hitNormalLocal;
            if (!isWorldNormal)
                normal = result.m_collisionObject->getWorldTransform().getBasis() * normal;
            // The library gives a fraction of the whole ray: 0.25 of a distance of 20 is 5. This
            // is a length in the world as long as the ray's direction has length 1.
            const float along = result.m_hitFraction * Distance;
            Found.push_back({BodyOf(result.m_collisionObject).Collider, From.Origin + From.Direction * along,
                             FromBullet(normal), along});
            return 1;  // go on behind it
        }
    };
    _space->Found.clear();
    Collect collect(mask, distance, ray, _space->Found);
    _space->World.rayTest(ToBullet(ray.Origin), ToBullet(ray.Origin + ray.Direction * distance), collect);
    return Deliver(_space->Found, hits, _space->OrderOf());
}

int Physics::OverlapSphere(const Vec3& centre, float radius, std::uint32_t mask, std::span<Collider*> colliders) {
    _space->FollowObjects();
    const btSphereShape sphere(radius);
    const btTransform place(btQuaternion::getIdentity(), ToBullet(centre));
    _space->Found.clear();
    _space->VisitBox(centre - radius, centre + radius, mask, [&](Body& body) {
        // The distance is negative by the depth of the overlap, so adding the radius tells how far
        // the body is from the centre: radius 2 and an overlap of 0.5 give 1.5. A centre deep
        // inside a body would give less than zero and counts as 0.
        const btPointCollector result = Closest(sphere, place, *body.Shape, body.Object.getWorldTransform());
        if (result.m_hasResult && result.m_distance <= 0)
            _space->Found.push_back({body.Collider, {}, {}, std::max(0.0f, radius + result.m_distance)});
    });
    std::vector<Hit> nearest(std::min(colliders.size(), _space->Found.size()));
    const int count = Deliver(_space->Found, nearest, _space->OrderOf());
    std::transform(nearest.begin(), nearest.end(), colliders.begin(), [](const Hit& hit) { return hit.Collider; });
    return count;
}

int Physics::SweepCapsule(const Vec3& a, const Vec3& b, float radius, const Vec3& direction, float distance,
                          std::uint32_t mask, std::span<Hit> hits) {
    _space->FollowObjects();
    _space->Found.clear();
    const btCapsuleShape capsule(radius, glm::distance(a, b));
    const btTransform from = CapsulePlace(a, b);

    // The sweep passes over what the capsule touches already when it moves away or not at all.
    _space->VisitBox(glm::min(a, b) - radius, glm::max(a, b) + radius, mask, [&](Body& body) {
        const btPointCollector result = Closest(capsule, from, *body.Shape, body.Object.getWorldTransform());
        if (result.m_hasResult && result.m_distance <= 0)
            _space->Found.push_back(
                {body.Collider, FromBullet(result.m_pointInWorld), FromBullet(result.m_normalOnBInWorld), 0});
    });
    // Entries below this index were touched at the start, and the sweep leaves their bodies out so
    // that they aren't reported twice. It is an index and not an iterator because Found grows
    // during the sweep and may move in memory.
    const std::size_t touched = _space->Found.size();

    struct Collect : btCollisionWorld::ConvexResultCallback {
        std::uint32_t Mask;
        float Distance;
        std::vector<Hit>& Found;
        std::size_t Touched;
        Collect(std::uint32_t mask, float distance, std::vector<Hit>& found, std::size_t touched)
            : Mask(mask), Distance(distance), Found(found), Touched(touched) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const Body& body = BodyOf(proxy);
            return IsIn(Mask, body) && std::none_of(Found.begin(), Found.begin() + static_cast<std::ptrdiff_t>(Touched),
                                                    [&](const Hit& hit) { return hit.Collider == body.Collider; });
        }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isWorldNormal) override {
            btVector3 normal = result.m_hitNormalLocal;
            if (!isWorldNormal)
                normal = result.m_hitCollisionObject->getWorldTransform().getBasis() * normal;
            // For convex shapes the library gives this point in world space in spite of its name,
            // so it needs no turning as the normal may.
            Found.push_back({BodyOf(result.m_hitCollisionObject).Collider, FromBullet(result.m_hitPointLocal),
                             FromBullet(normal), result.m_hitFraction * Distance});
            return 1;
        }
    };
    if (distance > 0) {
        btTransform to = from;
        to.setOrigin(from.getOrigin() + ToBullet(direction * distance));
        Collect collect(mask, distance, _space->Found, touched);
        _space->World.convexSweepTest(&capsule, from, to, collect);
    }
    return Deliver(_space->Found, hits, _space->OrderOf());
}

// In the order of creation.
std::vector<Contact> Physics::Space::FindContacts() {
    std::vector<Contact> found;
    Broadphase.calculateOverlappingPairs(&Dispatcher);
    const btBroadphasePairArray& pairs = Broadphase.getOverlappingPairCache()->getOverlappingPairArray();
    for (int i = 0; i < pairs.size(); ++i) {
        const Body& first = BodyOf(pairs[i].m_pProxy0);
        const Body& second = BodyOf(pairs[i].m_pProxy1);
        const Contact contact =
            first.Collider->IsTrigger ? Contact::Between(first, second) : Contact::Between(second, first);
        // Most are parts of buildings: what stands still touches what it touched before.
        const bool hasMoved = first.PlacedIn == Step || second.PlacedIn == Step;
        // Contacts still holds the last pass here, since TellContacts replaces it after this
        // method returns. A body added since then carries the current Step and so gets the real
        // test.
        if (hasMoved ? DoTouch(first, second) : std::ranges::binary_search(Contacts, contact))
            found.push_back(contact);
    }
    std::ranges::sort(found);
    // Place stamps the new number from here on: a body placed during step 7 counts as moved in the
    // pass that compares with 7, but not in the next one, which compares with 8, unless it is
    // placed again.
    ++Step;
    return found;
}

void Physics::TellContacts() {
    _space->FollowObjects();
    const std::vector<Contact> now = _space->FindContacts();
    // Contacts is replaced before any handler runs, so a Remove called from a handler edits the
    // new list while the loops below walk their own copies.
    const std::vector<Contact> before = std::exchange(_space->Contacts, now);
    const auto tell = [](const Contact& contact, void (Component::*hook)(Collider&)) {
        const Ref<Collider> trigger = contact.Trigger;
        const Ref<Collider> other = contact.Other;
        // Goes by index and checks both Refs again each time, because a handler may add components
        // or do away with either collider.
        for (std::size_t i = 0; trigger && other && i < trigger->Object().Components().size(); ++i) {
            Component& component = *trigger->Object().Components()[i];
            if (component.IsActive())
                (component.*hook)(*other);
        }
    };
    // A handler may switch colliders off; those contacts have ended already.
    const auto isThere = [this](const Collider* collider) { return _space->Bodies.contains(collider); };
    for (const Contact& contact : before)
        if (!std::ranges::binary_search(now, contact) && isThere(contact.Trigger) && isThere(contact.Other))
            tell(contact, &Component::OnContactEnd);
    // A contact that a handler ended through Remove is still in this copy; the search in Contacts
    // skips it. One that was there before as well gets OnContact, a new one OnContactBegin.
    for (const Contact& contact : now)
        if (std::ranges::binary_search(_space->Contacts, contact))
            tell(contact,
                 std::ranges::binary_search(before, contact) ? &Component::OnContact : &Component::OnContactBegin);
}

Bounds Collider::WorldBounds() const {
    const auto found = Physics::Current()._space->Bodies.find(this);
    // A collider that isn't enabled has no body, so its bounds shrink to a point at the object's
    // position.
    if (found == Physics::Current()._space->Bodies.end())
        return {Place().Position(), Place().Position()};
    Physics::Current()._space->FollowObjects();
    btVector3 low, high;
    found->second->Shape->getAabb(found->second->Object.getWorldTransform(), low, high);
    return {FromBullet(low), FromBullet(high)};
}

void Collider::OnEnable() {
    Physics::Current().Add(*this);
}
void Collider::OnDisable() {
    Physics::Current().Remove(*this);
}
void Collider::ShapeChanged() {
    Physics::Current().Update(*this);
}

REFLECT_COMPONENT(Collider, Component, FIELDS(IsTrigger), CALLS())
REFLECT_COMPONENT(BoxCollider, Collider, FIELDS(Center, Size), CALLS())
REFLECT_COMPONENT(CapsuleCollider, Collider, FIELDS(Center, Radius, Height), CALLS())
}
