/*
 * Opens the viewer in a RealGame and steps through its exhibits with the Right key. For each unit
 * it waits for the model, then presses the keys in moves and watches the animator for the matching
 * state. Failures are gathered over the whole round and asserted at the end, so one run names each
 * unit that falls short.
 */
namespace Tests.Battle;

/// The model viewer, on the content that ships.
public class ActorShowTests
{
    /// What a unit may be asked to show, and the state that its animator must then be in.
    static readonly (Key Key, string State)[] moves = [(Key.D1, "Appear"), (Key.D3, "Hurt"), (Key.D5, "SpecialIdle"), (Key.F1, "Skill0"), (Key.D8, "Dead")];

    [Fact]
    public void Every_unit_and_weapon_shows_itself_and_its_animations()
    {
        using var game = new RealGame();
        game.Until(ActorEditor.Open, "the packages");
        // The viewer may not exist yet; a null count compares as not greater than 0, so the wait
        // goes on.
        game.Until(() => game.World.World.FindComponent<ActorShow>()?.Exhibits.Count > 0, "the viewer");
        var viewer = game.World.World.FindComponent<ActorShow>()!;
        Assert.True(viewer.Exhibits.Count > 5, string.Join(' ', viewer.Exhibits));
        game.Until(() => viewer.Unit?.IsModelLoaded() == true, "the first one, before any key");

        var problems = new List<string>();
        for (int i = 0; i < viewer.Exhibits.Count; i++)
        {
            Press(Key.Right);
            // Weapons have no unit whose animations could be watched.
            if (viewer.Shown.StartsWith("weapon_")) continue;
            game.Until(() => viewer.Unit?.IsModelLoaded() == true, $"the model of {viewer.Shown}");
            foreach (var (key, state) in moves)
            {
                // Not each model has each state; those without it are passed over, not reported.
                if (viewer.Unit!.GetActorModel()!.animator.HasState(state) != true) continue;
                // Gives the show before this one a second to pass.
                game.World.Run(1);
                Press(key);
                bool seen = false;
                // The state may come some frames after the key and be short, so each of up to 40
                // frames is looked at.
                for (int frame = 0; frame < 40 && !seen; frame++)
                {
                    game.World.Frame();
                    seen = viewer.Unit.GetAnimatorCurrentStateInfo(0).Name == state;
                }
                if (!seen) problems.Add($"{viewer.Shown} doesn't show {state} but {viewer.Unit.GetAnimatorCurrentStateInfo(0).Name}");
            }
        }
        Assert.Empty(problems);
        Assert.True(game.Errors == "", game.Errors);

        // Press and release each get a frame of their own; otherwise the game could miss the key
        // or take the next press for the same one.
        void Press(Key key)
        {
            game.World.World.Input.PushKey(key, true);
            game.World.Frame();
            game.World.World.Input.PushKey(key, false);
            game.World.Frame();
        }
    }
}
