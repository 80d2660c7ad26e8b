namespace Client;

/// On the root of every projectile: how its makers want it to fly and to strike.
public sealed class Bullet : Component
{
    public enum EEndPos { Config, TargetRand }
    public enum EEffectPos { Null = -1, CurrentPos, Land, TargetCenter, TargetBody, Config }
    public enum EBulletType { Move, TraceTarget, StayTraceTarget }

    public bool isSpecial;
    public AudioClip showAudio;
    public EEndPos endPos;
    public EEffectPos destroyEffectSlot = EEffectPos.Config;
    public EBulletType bulletType;
    public GameObject startEffect, otherStartEffect, destroyEffect, otherDestroyEffect;
    public string collisionAudio = "";
    public float speed, power;
    public int maxCollideCount = 1;
    public float rangeAngle = 120, range = 1, stayTime = 1;
    public bool fakeBullet;
}
