/*
 * Throws out particles, moves them and hands them to the painter's effects. Begin starts the clock
 * and the burst; after that each Update goes through Advance, which spawns while the system plays,
 * then moves, ages and removes what flies. Collect only reads the particles and turns each one in
 * view into a glow, a ring, a puff or a solid. The state decides what runs: a stopped system
 * throws nothing new but its particles fly on, a paused one stands still.
 */
#include "engine/render/ParticleSystem.h"

#include "engine/render/Effects.h"
#include "engine/render/Mesh.h"
#include "engine/render/Solid.h"
#include "engine/render/Stage.h"
#include "engine/scene/Class.h"
#include "engine/scene/Time.h"
#include "engine/scene/Transform.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{
constexpr float smokeSoftness = 0.8f;
} // namespace

void Describe(Enum<ParticleKind>& type)
{
    type.Value("solid", ParticleKind::Solid).Value("smoke", ParticleKind::Smoke);
    type.Value("glow", ParticleKind::Glow).Value("ring", ParticleKind::Ring);
}

void ParticleSystem::Describe(Class<ParticleSystem>& type)
{
    type.Field("kind", &ParticleSystem::kind);
    type.Field("mesh", &ParticleSystem::mesh);
    type.Field("playsAtOnce", &ParticleSystem::playsAtOnce);
    type.Field("isLooping", &ParticleSystem::isLooping);
    type.Field("isLocal", &ParticleSystem::isLocal);
    type.Field("endsObject", &ParticleSystem::endsObject);
    type.Field("duration", &ParticleSystem::duration);
    type.Field("rate", &ParticleSystem::rate);
    type.Field("rateOverDistance", &ParticleSystem::rateOverDistance);
    type.Field("burst", &ParticleSystem::burst);
    type.Field("lifetime", &ParticleSystem::lifetime);
    type.Field("size", &ParticleSystem::size);
    type.Field("speed", &ParticleSystem::speed);
    type.Field("variation", &ParticleSystem::variation).Range(0, 1);
    type.Field("spread", &ParticleSystem::spread).Range(0, 180);
    type.Field("radius", &ParticleSystem::radius);
    type.Field("stretch", &ParticleSystem::stretch);
    type.Field("acceleration", &ParticleSystem::acceleration);
    type.Field("drag", &ParticleSystem::drag);
    type.Field("pointsAhead", &ParticleSystem::pointsAhead);
    type.Field("growth", &ParticleSystem::growth);
    type.Field("color", &ParticleSystem::color);
    type.Field("endColor", &ParticleSystem::endColor);
    type.Field("glow", &ParticleSystem::glow).Range(0, 1);
    type.Field("seed", &ParticleSystem::seed);
    // The clock belongs to the running system and not to its settings, so it is neither saved nor
    // copied.
    type.Field("time", &ParticleSystem::time).Unsaved().Uncopied().Script();
    // The cast picks the overload without arguments, which takes the children along.
    type.Method("Play", static_cast<void (ParticleSystem::*)()>(&ParticleSystem::Play));
    type.Method("Stop", static_cast<void (ParticleSystem::*)()>(&ParticleSystem::Stop));
}

// With children, this system is reached only through the search and not visited separately.
template <class Visit>
void ParticleSystem::EachBelow(bool withChildren, const Visit& visit)
{
    if (!withChildren)
        return visit(*this);
    for (const Ref<ParticleSystem>& system : GetGameObject().FindAllInChildren<ParticleSystem>())
        visit(*system);
}

void ParticleSystem::OnEnable()
{
    if (playsAtOnce)
        Begin();
}

void ParticleSystem::Begin()
{
    // The state becomes Playing in any case, but a paused system just goes on: its clock, its
    // random numbers and its share of the next particle stay, and there is no second burst.
    if (std::exchange(state, State::Playing) == State::Paused)
        return;
    random.seed(seed ? seed : static_cast<unsigned>(GetId()));
    time = due = 0;
    // Otherwise the way the object went before it began would count for rateOverDistance.
    last = GetTransform().GetPosition();
    Emit(burst);
}

void ParticleSystem::Play(bool withChildren)
{
    EachBelow(withChildren, [](ParticleSystem& system) { system.Begin(); });
}

void ParticleSystem::Pause(bool withChildren)
{
    EachBelow(withChildren, [](ParticleSystem& system) { system.state = State::Paused; });
}

void ParticleSystem::Stop(bool withChildren)
{
    EachBelow(withChildren, [](ParticleSystem& system) { system.state = State::Stopped; });
}

void ParticleSystem::Clear(bool withChildren)
{
    EachBelow(withChildren, [](ParticleSystem& system) { system.flying.clear(); });
}

// Runs ahead in steps of a sixtieth of a second, the last one shorter: 0.04 seconds make two full
// steps and one of 0.0067. Forces and spawning thus act much as they would in live play.
void ParticleSystem::Simulate(float seconds, bool withChildren, bool restarts)
{
    constexpr float step = 1 / 60.0f;
    EachBelow(withChildren, [&](ParticleSystem& system) {
        if (restarts)
        {
            system.flying.clear();
            // Begin would merely resume a paused system, so it has to be stopped first to start
            // anew.
            system.state = State::Stopped;
        }
        system.Begin();
        for (float done = 0; done < seconds; done += step)
            system.Advance(std::min(step, seconds - done));
        // Paused, so that Update leaves the picture as it was reached, even if the system ran out
        // on the way.
        system.state = State::Paused;
    });
}

// A paused system counts as alive even with nothing in the air.
bool ParticleSystem::IsAlive(bool withChildren) const
{
    bool isAlive = false;
    const_cast<ParticleSystem*>(this)->EachBelow(withChildren, [&](const ParticleSystem& system) {
        isAlive |= system.state != State::Stopped || !system.flying.empty();
    });
    return isAlive;
}

float ParticleSystem::Random(float from, float to)
{
    return std::uniform_real_distribution(from, to)(random);
}

// Picks evenly from the cap of a sphere around the z axis: equal slices along the axis have equal
// areas, so the cosine is drawn and not the angle. 0 degrees gives straight ahead, 180 any
// direction.
Vector3 ParticleSystem::RandomDirection(float degrees)
{
    const float forward = Random(std::cos(degrees / degreesPerRadian), 1), turn = Random(0, 2 * pi),
                side = std::sqrt(1 - forward * forward);
    return {std::cos(turn) * side, std::sin(turn) * side, forward};
}

// The particle is taken as it is, so its position and velocity must be in the object's space if
// isLocal is set, otherwise in the world's.
void ParticleSystem::Emit(const Particle& particle)
{
    if (Stage::IsOpen())
        flying.push_back(particle);
}

void ParticleSystem::Emit(int count)
{
    const Transform& place = GetTransform();
    for (int i = 0; i < count && Stage::IsOpen(); ++i)
    {
        // A variation of 0.3 gives 0.7 to 1.3 times the value, drawn anew at each call. With a
        // fixed seed, another draw here changes all particles that follow.
        const auto vary = [&](float value) { return value * Random(1 - variation, 1 + variation); };
        const Vector3 direction = RandomDirection(spread) * vary(speed);
        // The cube root fills the ball evenly; without it the starts would crowd around its
        // centre.
        const Vector3 start = RandomDirection(180) * (radius * std::cbrt(Random(0, 1)));
        flying.push_back({.position = isLocal ? start : place.GetPosition() + start,
                          .velocity = isLocal ? direction : place.GetRotation() * direction,
                          .size = stretch * vary(size),
                          .rotation = Quaternion::Euler({Random(0, 360), Random(0, 360), 0}),
                          .color = {1, 1, 1, Random(0, 1)}, // the opacity picks its place between the colours
                          .lifetime = vary(lifetime)});
    }
}

void ParticleSystem::Spawn(float seconds)
{
    const Vector3 now = GetTransform().GetPosition();
    time += seconds;
    // Fractions wait for the next step: a rate of 10 at 60 pictures a second adds 0.17 each time,
    // about one particle in six pictures.
    due += rate * seconds + rateOverDistance * Length(now - std::exchange(last, now));
    const float whole = std::floor(due);
    due -= whole;
    Emit(static_cast<int>(whole));
    // Comes after Emit, so the last step still throws its share.
    if (!isLooping && time >= duration)
        state = State::Stopped;
}

void ParticleSystem::Advance(float seconds)
{
    if (state == State::Playing)
        Spawn(seconds);
    for (Particle& particle : flying)
    {
        particle.age += seconds;
        // Strong drag in a long step stops the particle at most; below 0 it would fly backwards.
        // The new velocity moves it in the same step.
        particle.velocity = (particle.velocity + acceleration * seconds) * std::max(0.0f, 1 - drag * seconds);
        particle.position += particle.velocity * seconds;
    }
    // What remains is younger than its lifetime, so the age share that Collect uses stays below 1.
    std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.lifetime; });
}

void ParticleSystem::Update()
{
    if (state != State::Paused)
        Advance(Time::delta);
    // Asks the children as well, so the object waits for their last particles.
    if (endsObject && !IsAlive())
        Destroy(GetGameObject());
}

Color ParticleSystem::ColorOf(const Particle& particle) const
{
    const float age = particle.age / particle.lifetime;
    // The particle's alpha moves it up to 0.15 of its life along the colours: 0.5 not at all, 1
    // ahead, 0 back. It is no opacity, also for particles emitted by hand.
    Color mixed = Lerp(color, endColor, age + (particle.color.a - 0.5f) * 0.3f) * particle.color;
    // Full until an age share of 0.75, then 0.4 at 0.9.
    mixed.a = std::min(1.0f, (1 - age) * 4); // the last quarter fades
    return mixed;
}

Matrix ParticleSystem::PlaceOf(const Particle& particle, const Vector3& half) const
{
    Matrix place = Matrix::Place(particle.position, particle.rotation, half);
    // A particle at rest has no direction to follow and keeps its own rotation.
    if (pointsAhead && Length(particle.velocity) > 0)
    {
        const Matrix flight = LookingAlong(particle.velocity);
        // The flight's z axis becomes the y axis; the minus sign keeps the form from being
        // mirrored.
        place = {flight.x * half.x, flight.z * half.y, flight.y * -half.z, particle.position};
    }
    return isLocal ? static_cast<const Matrix&>(GetTransform().GetWorld()) * place : place;
}

void ParticleSystem::Collect(Effects& effects) const
{
    // Smoke is a ball whatever the mesh. Any other kind with a mesh needs at least one part in it,
    // or at() throws.
    const int solid = kind == ParticleKind::Smoke || !mesh ? int(Solid::Sphere) : mesh->parts.at(0).solid;
    for (const Particle& particle : flying)
        CollectOne(particle, solid, effects);
}

void ParticleSystem::CollectOne(const Particle& particle, int solid, Effects& effects) const
{
    // Half the size, as forms are scaled from their centre: with a growth of 3, a size of 1 has a
    // half of 1 at middle age.
    const Vector3 half = particle.size * (0.5f * Lerp(1, growth, particle.age / particle.lifetime));
    const Matrix place = PlaceOf(particle, half);
    const float radius = std::max({half.x, half.y, half.z});
    // The corner of a cube lies 1.73 times its half side from the centre, so 1.8 keeps corners
    // from vanishing at the edge of the view.
    if (!effects.view.Sees(place.position, radius * 1.8f))
        return;
    const Color paint = ColorOf(particle);
    // A glow is handed over without opacity, so fading has to darken its colour.
    if (kind == ParticleKind::Glow)
        return effects.AddGlow(place.position, radius, Vector3{paint.r, paint.g, paint.b} * paint.a);
    if (kind == ParticleKind::Ring)
        return effects.AddRing(place.position, half.x, half.y, paint);

    Instance instance{.color = PackColor(paint),
                      .traits = PackColor({glow, smokeSoftness, 0, 0}),
                      .ground = -1000, // no shade from the ground
                      .sunny = 1};
    instance.Place(place);
    // Solids are chosen by their size in pixels and batched with plain lighting.
    if (kind == ParticleKind::Solid)
        effects.batches.Add(Stage::ChooseSolid(solid, effects.view.GetPixels(place.position, radius)),
                            Lighting::Plain, instance, effects.view.GetViewpoint());
    else
        effects.AddPuff(instance);
}
