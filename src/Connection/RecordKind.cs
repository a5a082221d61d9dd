namespace Connection;

/// <summary>The first byte of every record between the library and a server.</summary>
public enum RecordKind : byte
{
    // Unnumbered: they concern the link itself.

    /// <summary>Client: version, method, name, nonce, channel, device, platform.</summary>
    Login = 1,

    /// <summary>Server: whether the name is new, salt, rounds, nonce.</summary>
    Challenge,

    /// <summary>Client: proof, and for a new name the keys to check later ones by.</summary>
    Proof,

    /// <summary>Server: result, and on success session, account, channel account, server id, proof of its own.</summary>
    LoginResult,

    /// <summary>Server: place in the login queue, from 0.</summary>
    QueuePlace,

    /// <summary>Client: session, records received, nonce.</summary>
    Resume,

    /// <summary>Server: nonce.</summary>
    ResumeChallenge,

    /// <summary>Client: proof that it holds the session's key.</summary>
    ResumeProof,

    /// <summary>Server: 0 and the records it received, or why the session is over.</summary>
    ResumeResult,

    /// <summary>Both: records received so far; the other end need not keep them any longer.</summary>
    Received,

    /// <summary>Client, answered by <see cref="Received"/>.</summary>
    Ping,

    /// <summary>The session is over for good. Server: <see cref="SlotStatus.Replaced"/> behind it when that is why.</summary>
    Farewell,

    // Numbered: kept until received, and sent again when a broken link is replaced.

    /// <summary>Client: a frame of the game. Server: a packet of the game.</summary>
    Data = 32,

    EnterGame,

    /// <summary>Server: 0 when entered.</summary>
    EnterResult,

    LeaveGame,
    CharacterList,

    /// <summary>Client: slot.</summary>
    SelectCharacter,

    /// <summary>Client: slot.</summary>
    DeleteCharacter,

    /// <summary>Client: slot, head icon, model, name in GBK.</summary>
    CreateCharacter,

    /// <summary>Client: flag, milliseconds to keep the place.</summary>
    Background,

    /// <summary>Client: character id as text.</summary>
    TalkCharacter
}
