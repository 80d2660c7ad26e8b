/*
 * Pushes fingers and wheel notches at a map larger than the screen and checks where it comes to
 * rest, at which scale, and whether it still takes touches. The nested Map sets up the world and
 * the controller, turns gestures into input events frame by frame, and reads place and scale from
 * the transform. Place is measured from the middle of the screen, so a map dragged to the right
 * has a positive X. The tests let time run after a gesture, since flings, springs and zooms go on
 * after the finger has left.
 */
namespace Tests;

public sealed class MapTests
{
    /// A map of 4000 × 3000 over a screen of 1280 × 720, with the frames of a screen of that rate.
    sealed class Map : IDisposable
    {
        readonly CanvasWorld ui = new();

        public Map(double rate = 60)
        {
            // Set before any frame runs, so the whole test sees one frame rate.
            ui.World.FrameLength = 1 / rate;
            var o = CanvasWorld.New("Map", ui.Canvas.transform);
            ((RectTransform)o.transform).sizeDelta = new(4000, 3000);
            // The pointer rests in the middle of the screen before the controller exists; Wheel
            // sends no position of its own.
            ui.Push(InputKind.PointerMove, 640, 360);
            ui.Frame();
            Control = o.AddComponent<UIScreenDragScaleController>();
            ui.Frame();
        }

        public UIScreenDragScaleController Control { get; }
        public Vector2 Place => new(Control.transform.LocalPosition.X, Control.transform.LocalPosition.Y);
        public float Scale => Control.transform.LocalScale.X;

        /// A finger goes that far in a tenth of a second, and lets go or not.
        public void Drag(Vector2 way, bool letGo = true)
        {
            var from = new Vector2(640, 360);
            ui.Push(InputKind.PointerDown, from.X, from.Y);
            ui.Frame();
            // 3 steps at 30 frames a second, 6 at 60 and 14 at 144, so the finger's speed is
            // nearly the same at each rate.
            var steps = (int)Math.Round(.1 / ui.World.FrameLength);
            for (var i = 1; i <= steps; i++)
            {
                var at = from + way * i / steps;
                ui.Push(InputKind.PointerMove, at.X, at.Y);
                ui.Frame();
            }
            // Without letGo the pointer stays down, and the caller has to push the release.
            if (letGo) ui.Push(InputKind.PointerUp, from.X + way.X, from.Y + way.Y);
            if (letGo) ui.Frame();
        }

        public void Wheel(float notches)
        {
            ui.World.World.Input.Push(new InputEvent(InputKind.Wheel) { Scroll = new(0, notches) });
            ui.Frame();
        }

        /// <summary>
        /// Down and up arrive within one frame and at one place.
        /// </summary>
        public void Tap()
        {
            ui.Push(InputKind.PointerDown, 640, 360);
            ui.Push(InputKind.PointerUp, 640, 360);
            ui.Frame();
        }

        public void Push(InputKind kind, float x, int pointer) => ui.Push(kind, x, 360, pointer);
        public void Frame() => ui.Frame();
        public void Run(double seconds) => ui.World.Run(seconds);
        public void Dispose() => ui.Dispose();
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_fling_carries_as_far_whatever_the_screen_does(double rate)
    {
        using var map = new Map(rate);
        map.Drag(new(100, 50));
        // The finger moved it by 100; the room up to 140 is for what the fling has already added
        // in the frame of the release.
        Assert.InRange(map.Place.X, 100, 140);
        map.Run(2);
        // 1000 a second, a tenth less each sixtieth of one.
        Assert.InRange(map.Place.X, 100 + 155, 100 + 175);
        Assert.InRange(map.Place.Y, 50 + 77, 50 + 88);
        Assert.Equal(UIScreenDragScaleController.State.Static, map.Control.STATE);
    }

    [Fact]
    public void Edges_give_way_and_spring_back_and_a_resting_finger_throws_nothing()
    {
        using var map = new Map();
        // 7200 in all, far more than the map can move, so it is pressed against its edge.
        for (var i = 0; i < 12; i++) map.Drag(new(600, 0));
        // At scale 1 this is (4000 - 1280) / 2 = 1360. While pulled the map may come that far, but
        // at rest it keeps 50 short of it, at 1310.
        var edge = (4000 * map.Scale - 1280) / 2;
        Assert.InRange(map.Place.X, edge - 50, edge);
        map.Run(2);
        Assert.Equal(edge - 50, map.Place.X, 0);

        map.Drag(new(-200, 0), letGo: false);
        var held = map.Place;
        // Half a second of stillness before the release uses up the speed of the drag, so nothing
        // is left to throw the map.
        map.Run(.5);
        map.Push(InputKind.PointerUp, 440, 0);
        map.Run(.5);
        Assert.Equal(held, map.Place);

        // Closed under the finger, it is free when it is opened again.
        map.Drag(new(200, 0), letGo: false);
        map.Control.gameObject.SetActive(false);
        // The release comes while the map is inactive. Had the controller gone on believing in a
        // finger, it would not reach Static after being switched on.
        map.Push(InputKind.PointerUp, 840, 0);
        map.Frame();
        map.Control.gameObject.SetActive(true);
        map.Run(2);
        Assert.Equal((edge - 50, UIScreenDragScaleController.State.Static), (MathF.Round(map.Place.X), map.Control.STATE));
    }

    [Fact]
    public void The_wheel_and_two_fingers_zoom_around_themselves_and_no_further_than_they_may()
    {
        using var map = new Map();
        // A move of 500 to the right brings the map to -500. The callback allows touches again,
        // because the wheel follows right after.
        map.Control.AutoMoveByTime(500, 0, 0, () => map.Control.TOUCH_ENABLE = true);
        map.Frame();
        Assert.Equal(-500, map.Place.X, 1);
        map.Wheel(3);
        // Each notch multiplies by 1.1, and 1.1³ is 1.331. Zooming around the middle pushes the
        // map's centre further away from it.
        Assert.Equal(1.331f, map.Scale, 3);
        Assert.True(map.Place.X < -500);
        map.Wheel(50);
        // Fifty notches would go far beyond the limit of 2; a little over is allowed for the
        // moment and springs back.
        Assert.InRange(map.Scale, 2, 2.2f);
        map.Run(1);
        Assert.Equal(2, map.Scale, 3);

        map.Push(InputKind.PointerDown, 440, 1);
        map.Push(InputKind.PointerDown, 840, 2);
        map.Frame();
        map.Push(InputKind.PointerMove, 600, 1);
        map.Push(InputKind.PointerMove, 680, 2);
        map.Frame();
        // The fingers close from 400 to 80 apart. The lost 320 pixels take off 320 × 0.1 / 60 =
        // 0.533, which leaves about 1.467.
        Assert.Equal(2 - 320 * .1f / 60, map.Scale, 3);
        Assert.Equal(UIScreenDragScaleController.State.MovingOrZooming, map.Control.STATE);
        map.Push(InputKind.PointerUp, 600, 1);
        map.Push(InputKind.PointerUp, 680, 2);
        map.Frame();
        map.Frame();
        Assert.Equal(UIScreenDragScaleController.State.Static, map.Control.STATE);
    }

    [Fact]
    public void Limits_hold_as_they_were_written_last_and_pinches_are_no_taps()
    {
        using var map = new Map();
        (map.Control.m_scaleMin, map.Control.m_scaleMax) = (.8f, 1.5f);
        // The limits were written after the controller had started, so they must be read at each
        // use and not only once.
        map.Wheel(50);
        map.Run(1);
        Assert.Equal(1.5f, map.Scale, 3);
        map.Wheel(-50);
        map.Run(1);
        Assert.Equal(.8f, map.Scale, 3);
        map.Control.m_scaleMin = .1f;
        map.Wheel(-50);
        map.Run(1);
        // The width decides: 1280 / 4000 is 0.32, more than the 720 / 3000 = 0.24 of the height.
        // With 0.05 on top it rests at 0.37 in spite of the lower 0.1.
        Assert.Equal(1280 / 4000f + .05f, map.Scale, 3);               // the map would not cover the screen

        // The first finger never moves and would pass for a tap by itself. Two such taps would
        // start the way to the default scale, which locks touches, so TOUCH_ENABLE shows whether
        // they were counted.
        for (var i = 0; i < 2; i++)
        {
            map.Push(InputKind.PointerDown, 440, 1);
            map.Push(InputKind.PointerDown, 840, 2);
            map.Frame();
            map.Push(InputKind.PointerMove, 900, 2);
            map.Frame();
            map.Push(InputKind.PointerUp, 900, 2);
            map.Frame();
            map.Push(InputKind.PointerUp, 440, 1);
            map.Frame();
        }
        Assert.True(map.Control.TOUCH_ENABLE);
    }

    [Fact]
    public void Two_taps_bring_the_default_scale_and_lock_the_map_on_the_way()
    {
        using var map = new Map();
        // Brings the scale to about 1.61, so the return to 1 is a real change.
        map.Wheel(5);
        map.Tap();
        map.Frame();
        map.Tap();
        // Checked straight after the second tap: the lock is there from the start of the move and
        // is lifted at its end.
        Assert.False(map.Control.TOUCH_ENABLE);
        map.Run(1);
        Assert.Equal((1f, true), (map.Scale, map.Control.TOUCH_ENABLE));

        var moved = 0;
        // The callback must come once and only at the end of the half second: not yet at 0.45, but
        // by 0.55.
        map.Control.AutoMoveByTime(100, 0, .5f, () => moved++);
        map.Run(.45);
        Assert.Equal(0, moved);
        map.Run(.1);
        Assert.Equal((1, -100f), (moved, map.Place.X));
        // Stop calls back at once, without a frame, and leaves the map locked until someone sets
        // TOUCH_ENABLE again.
        map.Control.Stop(() => moved++);
        Assert.Equal((2, false), (moved, map.Control.TOUCH_ENABLE));
    }
}
