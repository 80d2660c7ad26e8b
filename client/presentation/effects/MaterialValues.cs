namespace Client;

/// Gives its object's renderer a colour of its own.
public sealed class MatPropBlockColor : Component
{
    public Color m_color = Color.White;
    public Renderer? m_renderer;

    public override void OnCreate() => UpdateMat();

    public void UpdateMat()
    {
        if (m_renderer == null) m_renderer = GetComponent<Renderer>();
        if (m_renderer == null) return;
        var block = new PropertyBlock();
        block.SetColor("_Color", m_color);
        m_renderer.SetPropertyBlock(block);
    }
}

/// Gives its object's renderer colours and vectors of its own, by their names in the shader.
public sealed class MatPropBlockSetAttr : Component
{
    [Authored]
    public abstract class PropStructData<T>
    {
        public string m_propName = "";
        public T m_propValue = default!;
    }

    public sealed class PropColorStruct : PropStructData<Color>;
    public sealed class PropVector3Struct : PropStructData<Vector3>;

    // The renderer keeps a copy, so that one does for all.
    static readonly PropertyBlock m_materialPropertyBlock = new();

    public List<PropColorStruct> m_matPropColorList = [];
    public List<PropVector3Struct> m_matPropVector3List = [];
    public Renderer? m_renderer;

    public override void OnCreate() => UpdateMatProp();

    public void UpdateMatProp()
    {
        if (m_renderer == null) m_renderer = GetComponent<Renderer>();
        m_materialPropertyBlock.Clear();
        SetMatPropColor();
        SetMatPropVector3();
        if (m_renderer != null) m_renderer.SetPropertyBlock(m_materialPropertyBlock);
    }

    public void SetMatPropColor()
    {
        foreach (var entry in m_matPropColorList) m_materialPropertyBlock.SetColor(entry.m_propName, entry.m_propValue);
    }

    public void SetMatPropVector3()
    {
        foreach (var entry in m_matPropVector3List) m_materialPropertyBlock.SetVector(entry.m_propName, new(entry.m_propValue, 0));
    }

    /// The number by which the shader knows the name.
    public static int CheckMatPropId(string propName) => ShaderProperty.Id(propName);
}

/// Moves the texture on its object's own material.
public sealed class UVOffsect : Component
{
    public float scrollXSpeed = .5f, scrollYSpeed;

    public override void OnFrame() => GetComponent<Renderer>()?.material.SetTextureOffset("_MainTex", (float)Time.Game * new Vector2(scrollXSpeed, scrollYSpeed));
}

/// Does any camera see it?
public sealed class RenderVisible : Component
{
    public bool IsVisible => GetComponent<Renderer>() is { IsVisible: true };
}

/// Tells a script when a body that bones move has been given other materials.
public sealed class SkeletonBindMetEvent : Component
{
    public LuaBehaviour luaBehaviour;
    public SkinnedMeshRenderer skeletonRenderer;

    public override void OnFirstFrame()
    {
        if (skeletonRenderer != null) skeletonRenderer.MaterialsReset += OnSkeletonMatReset;
    }

    public override void OnDestroy()
    {
        if (skeletonRenderer != null) skeletonRenderer.MaterialsReset -= OnSkeletonMatReset;
    }

    public void OnSkeletonMatReset(Material[] materials)
    {
        if (luaBehaviour != null) luaBehaviour.CallFunc("OnSkeletonMatReset", (object)materials);
    }
}

/// For scripts: between which distances a thing fades.
public sealed class TransparentObject : Component
{
    public float nearDistance = 5, farDistance = 10, nearAlpha, farAlpha = 1;
}
