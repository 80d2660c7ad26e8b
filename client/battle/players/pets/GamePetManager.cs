namespace Client;

/// Owns every pet on the field.
public sealed class GamePetManager : GameContainManager<GamePetManager>
{
    public readonly List<ZERER_BasePet> m_lisPet = [];
    [NotAuthored] public GameObject? m_petContain;

    public override void OnStep() => TickFrame();

    public ZERER_BasePet? CreatePet(PetGeneralInfo record) => Create(record);

    /// None when the content has no body for it.
    public ZERER_BasePet? Create(PetGeneralInfo record)
    {
        if (m_petContain == null) m_petContain = new GameObject("petContain");
        var pet = new ZERER_BasePet();
        pet.Init(record, m_petContain);
        if (pet.IsBodyNull()) return null;
        m_lisPet.Add(pet);
        return pet;
    }

    public List<ZERER_BasePet> GetAllPets() => m_lisPet;

    public override void OnFastUpdate()
    {
        foreach (var pet in m_lisPet) Guard(pet, static pet => pet.LogicFastUpdate());
    }

    public override void OnUpdate()
    {
        for (var i = 0; i < m_lisPet.Count;)
        {
            var pet = m_lisPet[i];
            Guard(pet, static pet => pet.LogicUpdate());
            if (!pet.IsDestroyStatus()) i++;
            else
            {
                pet.Disable();
                m_lisPet.RemoveAt(i);
            }
        }
    }
}

/// What is known of a pet before it is made.
public sealed class PetGeneralInfo
{
    public int m_iType, m_iLevel = 1;
    /// The seat of the hunter that it follows.
    public int m_iPlayerPos = -1;

    public void Reset() => (m_iType, m_iLevel, m_iPlayerPos) = (0, 1, -1);
}
