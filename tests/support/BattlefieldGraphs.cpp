/*
 * Scans a battlefield once for each kind of traveller and joins the results in one navigation
 * world. Ladders are added afterwards as pairs of link nodes, tied to each other and to the
 * infantry graph, since their ends need its nodes to exist.
 */
#include "support/BattlefieldGraphs.h"

#include "engine/navigation/BoxScan.h"

BoxSettings BattlefieldGraphs::GetSettings(Kind kind)
{
    const Volume volume{{0, 40, 0}, {1000, 120, 1000}, {}};
    if (kind == car)
        return {
            .name = "Car", .volume = volume, .cellSize = 0.5f, .radius = 2, .height = 2.5f, .maxSlope = 35};
    // Hardly any climb or slope is allowed, which suits the level sheet of water and keeps boats
    // off the banks.
    if (kind == boat)
        return {.name = "Boat",
                .volume = volume,
                .cellSize = 1,
                .radius = 3,
                .height = 3,
                .climb = 0.01f,
                .maxSlope = 1};
    return {.name = "Infantry", .volume = volume};
}

const Surface& BattlefieldGraphs::GetSurface(const Battlefield& field, Kind kind)
{
    return kind == boat ? field.withWater : field.surface;
}

BattlefieldGraphs::BattlefieldGraphs(const Battlefield& field)
{
    // Goes through the kinds in the order of the enum, as the mask 1u << infantry below takes a
    // kind for the number of its graph.
    for (const Kind kind : {infantry, car, boat})
        world.SetGraph({GetSettings(kind).name, BoxScan(GetSettings(kind), GetSurface(field, kind)).Take()});

    const auto connect = [&](const NavNode& a, const NavNode& b, float length) {
        // Connections go one way, so each pair needs two. The cost is cut to a whole number.
        world.Connect(a, b, static_cast<std::uint32_t>(length * costPerMetre));
        world.Connect(b, a, static_cast<std::uint32_t>(length * costPerMetre));
    };
    for (const Battlefield::Ladder& ladder : field.ladders)
    {
        const NavNode bottom = world.AddLinkNode(ladder.bottom), top = world.AddLinkNode(ladder.top);
        connect(bottom, top, Distance(ladder.bottom, ladder.top));
        for (const NavNode& end : {bottom, top})
        {
            end.SetTag(31);
            const NearestNode ground = world.FindNearest(end.GetPosition(), {.graphs = 1u << infantry});
            connect(end, ground.node, ground.distance);
        }
    }
    // Comes last, so that it finds the ladders already connected.
    world.FloodFill();
}
