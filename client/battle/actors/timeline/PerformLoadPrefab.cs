namespace Client;

/// Brings more effects along for as long as its object is shown: one at each of the places, or one here.
public class PerformLoadPrefab : Component
{
    const float Fade = .1f;

    public GameObject prefab;
    public Transform[] instanceList = [];

    /// Which animation they start with.
    public AnimationClip animName;

    public readonly List<GameObject> mInstanceList = [];

    public override void OnEnable()
    {
        if (instanceList is { Length: > 0 }) foreach (var slot in instanceList) LoadPrefab(slot);
        else LoadPrefab(transform);
    }

    public void LoadPrefab(Transform slot)
    {
        if (ResLoader.LoadInstance(prefab, slot, false, null) is not { } instance) return;
        instance.Name = prefab.Name;
        mInstanceList.Add(instance);
        if (animName == null) return;
        if (instance.GetComponentInChildren<Animator>() is { } animator) animator.CrossFade(animName.Name, Fade);
        else instance.GetComponentInChildren<ClipPlayer>()?.Play(animName.Name);
    }

    public override void OnDisable()
    {
        foreach (var instance in mInstanceList) ResLoader.DestroyObject(instance);
        mInstanceList.Clear();
    }
}

/// The same by the name that the art tool kit has for it.
public sealed class Garu_PerformLoadPrefab : PerformLoadPrefab;
