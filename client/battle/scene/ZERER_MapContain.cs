/*
 * Forwards scene setup to GameMapManager and keeps the perform position it returns; the update and
 * destroy methods do nothing.
 */
namespace Client;

/// The map's manager as scripts know it: a plain object.
public sealed class ZERER_MapContain
{
    public GameObject m_mapContain = new("mapContain");
    /// <summary>
    /// Null until InitScene has run.
    /// </summary>
    public Transform? m_performPosition;
    public GameObject? GoMap { get; set; }

    public void Init() => m_mapContain.transform.LocalPosition = default;

    public void InitScene()
    {
        GameMapManager.Need().InitScene();
        m_performPosition = GameMapManager.Need().GetPerformPosition();
    }

    public void Update() { }
    public void FastUpdate() { }
    public void Destroy() { }
}
