namespace Client;

/// Throws a picture onto the battle's ground, along its object's forward direction.
public sealed class Projector : MainCameraListener
{
    public float nearClipPlane = .1f, farClipPlane = 60, orthographicSize = 10, aspectRatio = 1;
    public int ignoreLayers;
    public Material? material;

    readonly ThrowPass pass;
    public Projector() => pass = new(this);

    protected override void OnMainCamera(CameraPicture picture)
    {
        if (material != null) picture.Add(pass);
    }

    /// From the world to the thrown picture: 0 to 1 across and up, depth in z.
    public Matrix4x4 WorldToPicture
    {
        get
        {
            var towards = Matrix4x4.CreateTranslation(-transform.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(transform.Rotation));
            float width = orthographicSize * aspectRatio * 2, height = orthographicSize * 2;
            return towards * Matrix4x4.CreateScale(1 / width, 1 / height, 1 / (farClipPlane - nearClipPlane)) * Matrix4x4.CreateTranslation(.5f, .5f, 0);
        }
    }

    sealed class ThrowPass : RenderPass
    {
        readonly Projector owner;
        public ThrowPass(Projector owner) => (this.owner, Name, Event) = (owner, nameof(Projector), PassEvents.AfterOpaque);

        public override void Execute(CommandList commands, CameraPicture picture)
        {
            if (SceneNode.Get()?.groundMeshRenderer.Live is not { } ground || (owner.ignoreLayers & 1 << ground.gameObject.Layer) != 0) return;
            owner.material!.SetMatrix("_WorldToPicture", owner.WorldToPicture);
            commands.Draw(ground, owner.material);
        }
    }
}

/// Soft shadows of all units near the own hunter: a camera in the light's place draws them into a small texture, which the
/// projector on the same object throws onto the ground.
public sealed class ProjectorShadow : Component
{
    public enum AntiAliasing { None = 1, Samples2 = 2, Samples4 = 4, Samples8 = 8 }

    public Transform? m_followTarget;
    public int m_layerCaster, m_layerIgnoreReceiver;
    public int m_sizeX = 512, m_sizeY = 512;
    public AntiAliasing m_rtAntiAliasing = AntiAliasing.Samples8;
    public Color m_color = Color.Black;
    public float m_intensity = .3f;
    public Vector3 m_direction = new(50, 30, -20);
    public float m_projectionSize = 15;
    public Shader? m_replacementShader;
    public int m_blurIteration = 3;
    public float m_blurSpread = .6f;
    public Shader? m_blurShader;

    readonly CommandList m_commandBuf = new(nameof(ProjectorShadow));
    RenderTexture? m_shadowRT;
    Camera? m_shadowCam;
    Projector? m_projector;
    Vector3 m_transformOffset;
    Material? m_replaceMat;

    public override void OnCreate()
    {
        (m_projector, m_shadowCam) = (GetComponent<Projector>(), GetComponent<Camera>());
        if (m_shadowCam != null)
        {
            (m_shadowCam.clear, m_shadowCam.background, m_shadowCam.orthographic, m_shadowCam.depth) = (ClearMode.Color, Color.Black, true, int.MinValue);
            if (m_projector != null) (m_shadowCam.nearPlane, m_shadowCam.farPlane) = (m_projector.nearClipPlane, m_projector.farClipPlane);
        }
        ProjectionShadow();
    }

    /// Takes the settings over. The rig then looks for its hunter anew.
    public void ProjectionShadow()
    {
        if (m_projector == null) return;
        (m_projector.orthographicSize, m_projector.aspectRatio, m_projector.ignoreLayers) = (m_projectionSize, m_sizeX / (float)m_sizeY, m_layerIgnoreReceiver);
        m_projector.material.Live?.SetColor("_Color", m_color);
        m_projector.material.Live?.SetFloat("_Intensity", m_intensity);
        if (m_shadowCam == null) return;

        Release();
        m_shadowRT = new(m_sizeX, m_sizeY, 0, TextureFormat.R8, (int)m_rtAntiAliasing) { Name = "ShadowRT" };
        m_projector.material.Live?.SetTexture("_ShadowTex", m_shadowRT);
        (m_shadowCam.orthographicSize, m_shadowCam.target, m_shadowCam.cullingMask) = (m_projectionSize, m_shadowRT, 0);
        transform.EulerAngles = m_direction;
        m_transformOffset = default;
        if (m_replaceMat == null && m_replacementShader != null) m_replaceMat = new(m_replacementShader);
        m_shadowCam.RemoveAllCommands();
        m_shadowCam.AddCommands(PassEvents.BeforeImageEffects, m_commandBuf);
    }

    public override void OnFrame()
    {
        m_commandBuf.Clear();
        if (m_replaceMat == null) return;
        foreach (var hunter in GamePlayerManager.Get()?.m_lisMainCharacters ?? []) Cast(hunter);
        foreach (var monster in GameMonsterManager.Get()?.m_lisMonsters ?? []) Cast(monster);
        foreach (var pet in GamePetManager.Get()?.m_lisPet ?? []) Cast(pet);
    }

    void Cast(Actor unit)
    {
        if (!unit.IsShadowOn() || !unit.IsModelVisible()) return;
        foreach (var renderer in unit.GetRendererList() ?? [])
            if (renderer != null && renderer.Enabled) m_commandBuf.Draw(renderer, m_replaceMat);
    }

    public override void OnLateFrame()
    {
        if (m_transformOffset == default || m_followTarget == null)                 // another hero is another body
        {
            if (GamePlayerManager.Get()?.GetSelfCharacter()?.GetBodyTransform() is not { } body) return;
            (m_followTarget, m_transformOffset) = (body, transform.Forward * m_direction.Z);
        }
        if (m_followTarget != null) transform.Position = m_followTarget.Position + m_transformOffset;
    }

    public override void OnDestroy() => Release();

    void Release()
    {
        if (m_shadowRT != null) DestroyNow(m_shadowRT);
        m_shadowRT = null;
    }
}
