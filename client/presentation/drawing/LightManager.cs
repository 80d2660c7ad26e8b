namespace Client;

/// One light a page: a page switches its own on when it opens, and the one below comes back when it closes.
public sealed class LightManager : SingletonObject<LightManager>
{
    public Light[] lights = [];

    /// The open pages with their lights, the top one last.
    readonly List<LevelStartor.ELightNode> lightList = [];
    readonly List<GameObject> panelList = [];

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        CloseAllLights();
    }

    public void CloseAllLights()
    {
        foreach (var light in lights)
            if (light != null) light.gameObject.SetActive(false);
    }

    public void OpenHeroLightShadow(bool isOpen)
    {
        if (lights.Length > 0 && lights[0] != null) lights[0].shadows = isOpen ? ShadowKind.Hard : ShadowKind.None;
    }

    public void OpenLight(LevelStartor.ELightNode lightNode, GameObject panel)
    {
        SwitchTo(lightNode);
        lightList.Add(lightNode);
        panelList.Add(panel);
    }

    public void ReverseLight(GameObject panel)
    {
        if (panelList.Count == 0)
        {
            CloseAllLights();
            return;
        }
        int at = panelList.FindIndex(p => ReferenceEquals(p, panel));
        if (at < 0) return;
        panelList.RemoveAt(at);
        lightList.RemoveAt(at);
        SwitchTo(lightList.Count > 0 ? lightList[^1] : LevelStartor.ELightNode.Null);
    }

    void SwitchTo(LevelStartor.ELightNode node)
    {
        CloseAllLights();
        int index = IndexOf(node);
        if (index >= 0 && index < lights.Length && lights[index] != null) lights[index].gameObject.SetActive(true);
    }

    static int IndexOf(LevelStartor.ELightNode node) => node switch
    {
        LevelStartor.ELightNode.Pet => 3,
        LevelStartor.ELightNode.Artifacts => 2,
        >= LevelStartor.ELightNode.Hero and <= LevelStartor.ELightNode.SummonBoss => (int)node - 1,
        _ => -1,
    };
}
