using System.Collections;

namespace Client;

/// The bomb monster: on its killer's client a timeline runs its show, with its explosions and what they pay.
public sealed class ZERER_TimeLineBombMonster : ShownBombMonster
{
    const double Silence = 2;

    public GameObject? bombCamera;

    protected override IEnumerator Perform()
    {
        yield return new WaitSeconds(Silence);
        if (m_iAppearType == ShownFirst) yield return ShowItFirst();
        yield return LoadShow("eff_bomb", model => model.timeLinePerform.Init(this, m_iExplosionLeftCount));
    }

    IEnumerator ShowItFirst()
    {
        LoadPerformShowCamera();
        yield return new WaitSeconds(ZERER_Config.Need().monsterBombInfo.GetPerformCameraTime(m_iType));
        ResLoader.DestroyObject(bombCamera);
    }

    public void LoadPerformShowCamera() => bombCamera = ResLoader.TryLoadPrefabInstance($"eff_bomb_{m_iType}_showcamera_prefab", ResLoader.DefaultSlot(), false);
}
