/*
 * Declares the holder of a small ring of reusable warnings, filled once in Awake.
 */
#pragma once

#include "engine/scene/Behaviour.h"

#include <array>

class AiActorController;
class DetectionBlip;
class DetectionIndicator;
class RectTransform;

/// Warns the player of enemies who are about to make him out.
class DetectionUi : public Behaviour
{
public:
    static constexpr int POOL_SIZE = 5;

    static void Describe(Class<DetectionUi>& type);

    void Awake() override;

    bool IsTrackingDetectionOf(const AiActorController& ai) const;

    static inline Ref<DetectionUi> instance;

    Ref<DetectionBlip> blipPrefab;
    Ref<DetectionIndicator> indicatorPrefab;
    Ref<RectTransform> indicatorPanel;
    std::array<Ref<DetectionBlip>, POOL_SIZE> blips;
    // Shares its index with blips: entries at the same place serve the same warning, so both
    // arrays must be filled and advanced together.
    std::array<Ref<DetectionIndicator>, POOL_SIZE> indicators;

private:
    void StartDetection(AiActorController& ai);

    // The pair that the next warning takes; stays below POOL_SIZE.
    int nextIndex = 0;
};
