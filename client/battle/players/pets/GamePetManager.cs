namespace Client;

/// Owns every pet on the field.
public sealed class GamePetManager : GameContainManager<GamePetManager>
{
    public override void OnStep() => TickFrame();

    public ZERER_BasePet? CreatePet(PetGeneralInfo record) => null;
}
