namespace Client;

/// On each piece of a drop: its parts.
public sealed class GamePropEffect : Component
{
    public GameObject moveObj, renderObj, trail0, trail1, appear, glow, dropAnim, effObj;
}
