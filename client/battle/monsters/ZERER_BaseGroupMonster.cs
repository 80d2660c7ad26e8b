namespace Client;

/// A monster that may belong to a formation: one main id, and a sub id for each place in it. Number 0 leads.
public class ZERER_BaseGroupMonster : ZERER_BaseMonster;
