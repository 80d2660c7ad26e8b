namespace Client;

/// Figures that belong to nobody's seat. Scripts bring them and take them away.
public sealed class GameNPCManager : GameContainManager<GameNPCManager>
{
    public readonly Dictionary<int, GameObject> mNPCList = [];
    [NotAuthored] public GameObject m_npcContain = null!;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        m_npcContain = new GameObject("npcContain", transform);
    }

    /// A second one of that id takes the place of the first.
    public void CreateNPC(int id, Vector3 position)
    {
        DeleteNPC(id);
        if (ResLoader.LoadPrefabInstance($"npc_{id}_prefab", m_npcContain.transform, false) is not { } figure) return;
        figure.transform.LocalPosition = position;
        mNPCList[id] = figure;
    }

    public void DeleteNPC(int id)
    {
        if (mNPCList.Remove(id, out var figure)) ResLoader.DestroyObject(figure);
    }
}
