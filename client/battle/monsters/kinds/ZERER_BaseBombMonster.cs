namespace Client;

/// A monster whose death kills what stands near, in as many explosions as the server says.
public class ZERER_BaseBombMonster : ZERER_BaseGroupMonster
{
    public virtual void PreformRealDead(KillSpecialFishNoticeDef notice) { }
    public void SetExplosionCount(int count) { }
    public virtual Vector3 GetExplosionPosV3() => GetBodyPos();
    public virtual void CameraFollowMonster() { }
    public void OnCameraStart() { }
    public void OnCameraEnd() { }
}

/// Pulls its victims to itself.
public sealed class ZERER_Mystery : ZERER_BaseBombMonster
{
    public void ExplosionOver(UdpShotNetReqDef report, long moneyCount) { }
    public void OnFishAttractedOver() { }
}
