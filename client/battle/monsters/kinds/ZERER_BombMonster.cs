using System.Collections;

namespace Client;

/// A bomb monster whose show an animator times. The field makes none; scripts may.
public sealed class ZERER_BombMonster : ShownBombMonster
{
    const double Silence = 1.8;

    protected override IEnumerator Perform()
    {
        yield return new WaitSeconds(Silence);
        yield return LoadShow("actor_perform", model => model.perform.Init(this, m_iExplosionLeftCount));
        SetBodyActive(false);
    }

    public override void OnCameraStart()
    {
        SetVisible(false);
        base.OnCameraStart();
    }

    public override void OnCameraEnd()
    {
        base.OnCameraEnd();
        SetVisible(true);
    }
}
