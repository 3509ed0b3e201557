/*
 * A test fixture that builds a canvas from JSON and plays a user's input on it, frame by frame.
 * Open has to come first, because the lookups start from the root it sets. Input is injected and
 * then followed by Run, which lets the world, the layout and the pointers take it in. Tests find
 * widgets by path and read their places as text.
 */
#pragma once

#include "support/Project.h"

#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"

#include <gtest/gtest.h>

#include <cmath>

/// Widgets on a canvas, and somebody who has a mouse, keys and fingers.
class CanvasTest : public testing::Test
{
protected:
    // The engine starts once for the whole suite, while TearDown empties the world after each test
    // and undoes a changed time scale.
    static void SetUpTestSuite() { Engine::Start(InProject("content")); }
    void TearDown() override
    {
        World::Clear();
        Time::scale = 1;
    }

    /// A canvas of 1000 by 500 pixels with these children.
    GameObject& Open(const std::string& children)
    {
        Screen::size = {1000, 500};
        // The children are pasted between the brackets, so they come as JSON objects separated by
        // commas, without brackets of their own.
        GameObject& canvas = Instantiate(ReadTemplate(
            R"({"name":"Canvas","transform":"RectTransform","components":{"Canvas":{}},"children":[)" +
                children + "]}",
            "test"));
        root = canvas;
        Run(1);
        return canvas;
    }
    void Run(int frames)
    {
        for (int i = 0; i < frames; ++i)
        {
            // The order matters: the frame may move widgets, the layout then settles their bounds,
            // and only after that do the pointers look what lies beneath them.
            World::RunFrame(0.1f);
            Canvas::ArrangeAll();
            Pointers::Refresh();
        }
    }

    /// What a mouse, as pointer 0, or a finger does, in a frame of its own.
    void Move(int pointer, const Vector2& position, bool isDown = true)
    {
        // isDown counts for fingers only; the mouse's buttons go separately through Press and
        // Release.
        if (pointer == 0)
            Input::Inject({.kind = InputEvent::Mouse, .position = position});
        else
            Input::Inject(
                {.kind = InputEvent::Touch, .number = pointer, .isDown = isDown, .position = position});
        Run(1);
    }
    void Press(int pointer, const Vector2& position, int button = 0)
    {
        // For a finger the move is already the touch. A mouse arrives in one frame and presses in
        // the next, so a widget can notice it hovering first.
        Move(pointer, position);
        if (pointer == 0)
            Input::Press(static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button)), Run(1);
    }
    void Release(int pointer, const Vector2& position, int button = 0)
    {
        // A finger is lifted by this move. The mouse gets there with its button still held, which
        // makes a drag, and lets go a frame later.
        Move(pointer, position, false);
        if (pointer == 0)
            Input::Release(static_cast<KeyCode>(static_cast<int>(KeyCode::Mouse0) + button)), Run(1);
    }
    void Type(const std::string& text)
    {
        Input::Inject({.kind = InputEvent::Text, .text = text});
        Run(1);
    }
    void Type(KeyCode key)
    {
        // Both happen before the next frame, as with a very quick keystroke.
        Input::Press(key), Input::Release(key);
        Run(2);
    }
    RectTransform& Find(const std::string& path)
    {
        return *RectTransform::Cast(root->GetTransform().FindChild(path));
    }
    template <class T>
    T& Get(const std::string& path)
    {
        return Find(path).GetComponent<T>();
    }
    Vector2 Middle(const std::string& path) { return Find(path).GetBounds().GetMiddle(); }
    void Click(const std::string& path, int pointer = 0, int button = 0)
    {
        // The middle is looked up again for the release, in case the press has moved the widget.
        Press(pointer, Middle(path), button);
        Release(pointer, Middle(path), button);
    }
    // Left, top or bottom edge, width and height as the bounds give them, rounded and each
    // followed by a space: 10, 20, 99.6 and 50 become "10 20 100 50 ".
    std::string Where(const std::string& path)
    {
        const Rect b = Find(path).GetBounds();
        std::string text;
        for (const float number : {b.x, b.y, b.width, b.height})
            text += std::to_string(std::lround(number)) + " ";
        return text;
    }

    Ref<GameObject> root;
};
