using System.Collections;

namespace Client;

/// Dies at once, and only its killer's client runs its show, a moment later.
public abstract class ShownBombMonster : ZERER_BaseBombMonster
{
    protected abstract IEnumerator Perform();

    public override void OnRealDead()
    {
        base.OnRealDead();
        ChangeStatus(MonsterStatusEnum.DEAD);
    }

    public override void StartPreform()
    {
        if (!m_bIsSelf || LevelStartor.Get() is not { } scene) return;
        ShowStage.Get()?.Await(this);
        scene.StartRoutine(Perform());
    }
}
