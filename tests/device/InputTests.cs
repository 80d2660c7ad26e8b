/*
 * Checks how raw key and pointer events turn into the state that game code reads in a frame. The
 * tests push events into an Input of their own and call Advance, which makes them the state of the
 * current frame. Pressed and released hold for one frame, while held lasts until the release.
 */
namespace Tests;

public class InputTests
{
    [Fact]
    public void A_tap_shorter_than_a_frame_is_seen()
    {
        var input = new Input();
        input.PushKey(Key.K, true);
        // Both changes come before one Advance, so the key is pressed and released in the same
        // frame but not held.
        input.PushKey(Key.K, false);
        input.PushPointer(InputKind.PointerDown, new(5, 6));
        input.PushPointer(InputKind.PointerUp, new(7, 8));
        input.Advance();
        Assert.True(input.Pressed(Key.K) && input.Released(Key.K) && !input.Held(Key.K));
        Assert.True(input.PointerPressed() && input.PointerReleased() && !input.PointerHeld());
        Assert.Equal(new Vector2(7, 8), input.PointerPosition);
        // The touch keeps where it began, 5, although the pointer position is already that of the
        // release.
        Assert.True(input.Touches is [{ began: true, ended: true, start: { X: 5 } }]);

        // A frame without events ends the press and the release and drops the finished touch.
        input.Advance();
        Assert.False(input.Pressed(Key.K) || input.Released(Key.K) || input.PointerPressed() || input.PointerReleased());
        Assert.Empty(input.Touches);
    }

    [Fact]
    public void A_held_key_is_pressed_once_however_often_it_repeats()
    {
        var input = new Input();
        input.PushKey(Key.Escape, true);
        input.Advance();
        // A repeat is still listed among the events, but it does not count as a new press.
        input.Push(new(InputKind.KeyDown) { Key = Key.Escape, Repeat = true });
        input.Advance();
        Assert.True(input.Held(Key.Escape) && !input.Pressed(Key.Escape));
        Assert.Single(input.Events);
    }

    [Fact]
    public void Losing_the_focus_lets_go_of_everything()
    {
        var input = new Input();
        input.PushKey(Key.A, true);
        input.PushPointer(InputKind.PointerDown, default, button: 1);
        input.PushPointer(InputKind.PointerDown, new(3, 3), pointer: 2);
        input.Advance();
        input.ReleaseAll();
        // The releases show after the next Advance, like those of pushed events, so code waiting
        // for one still gets it.
        input.Advance();
        Assert.True(input.Released(Key.A) && input.PointerReleased(1) && input.Touches[0].ended);
    }

    [Fact]
    public void Key_numbers_are_those_that_scripts_use()
    {
        var numbers = new[] { Key.A, Key.Z, Key.D0, Key.D9, Key.Space, Key.Tab, Key.Up, Key.Down, Key.Right, Key.Left, Key.F1, Key.F15 };
        // Letters use the codes of their small forms, and the arrows run up, down, right, left
        // from 273.
        Assert.Equal([97, 122, 48, 57, 32, 9, 273, 274, 275, 276, 282, 296], numbers.Select(k => (int)k));
    }
}
