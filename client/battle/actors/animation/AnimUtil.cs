namespace Client;

/// For scripts: single clips of things without an animator.
public static class AnimUtil
{
    public static void ChangeAnimSpeed(ClipPlayer animation, string animName, float speed)
    {
        if (animation[animName] is { } clip) clip.speed = speed;
    }

    public static void RestartPlay(ClipPlayer animation, string animName)
    {
        if (animation[animName] is { } clip) clip.time = 0;
    }
}
