#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/ui/EscapeHandler.h"
#include "player/keys/KeyBinds.h"

class Button;
class Text;

/// Lets the player choose what works one of his actions: after a click the next key or stick counts.
class TamberInputBinder : public Behaviour, public EscapeHandler
{
public:
    static constexpr const char* REBIND_MESSAGE = "请按任意键";
    static constexpr float BIND_MIN_AXIS_CHANGE = 0.2f;
    static constexpr float BIND_MIN_MOUSE_WAY = 10; // 200 pixels: no hand lies still for long

    static void Describe(Class<TamberInputBinder>& type);

    void Start() override;
    void Update() override;
    void OnDisable() override;

    void RefreshLabels();

    KeyBinds input{};
    bool onlyPositive = false, waitingForRebind = false, rebindPositive = false;

protected:
    bool CanEscape() const override { return waitingForRebind; }
    void Escape() override { Cancel(); }

private:
    struct Side
    {
        Ref<Button> button;
        Ref<Text> label;
    };

    void Wait(bool positive);
    void Cancel();
    bool IsClickedElsewhere() const;
    void BindKey();
    void BindAxis();
    void EndWait();
    Routine EnableButton(Ref<Button> button);
    const Side& GetSide() const { return rebindPositive ? positive : negative; }

    static inline std::vector<float> initialAxisValue; // when the button was clicked

    Side positive, negative;
};
