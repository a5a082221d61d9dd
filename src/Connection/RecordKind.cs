namespace Connection;

/// <summary>The first byte of every record between client and server. The comments list the sender and the contents.</summary>
public enum RecordKind : byte
{
    // Unnumbered records, which concern the connection itself.

    /// <summary>Client: version, method, name, nonce, channel, device, platform.</summary>
    Login = 1,

    /// <summary>Server: whether the name is new, salt, rounds, nonce.</summary>
    Challenge,

    /// <summary>Client: proof, and for a new name the keys for checking later proofs.</summary>
    Proof,

    /// <summary>
    /// Server: result. If the login is queued, also the position in the queue. On success, also session, account, channel account, server ID and the
    /// server's proof.
    /// </summary>
    LoginResult,

    /// <summary>Server: position in the login queue, from 0.</summary>
    QueuePlace,

    /// <summary>Client: session, number of records received.</summary>
    Resume,

    /// <summary>Server: nonce.</summary>
    ResumeChallenge,

    /// <summary>Client: proof of having the session key.</summary>
    ResumeProof,

    /// <summary>Server: 0 and the number of records received, or the reason why the session has ended.</summary>
    ResumeResult,

    /// <summary>Both: number of records received so far. The other side can discard its copies of these.</summary>
    Received,

    /// <summary>Client: requests a <see cref="Received"/>.</summary>
    Ping,

    /// <summary>Both: the session has ended for good. The server adds <see cref="SlotStatus.Replaced"/> if that is the reason.</summary>
    Farewell,

    // Numbered records. They are kept until the other side confirms them, and sent again after a reconnect.

    /// <summary>Client: a game frame. Server: a game packet.</summary>
    Data = 32,

    EnterGame,

    /// <summary>Server: 0 on success.</summary>
    EnterResult,

    LeaveGame,
    CharacterList,

    /// <summary>Client: slot.</summary>
    SelectCharacter,

    /// <summary>Client: slot.</summary>
    DeleteCharacter,

    /// <summary>Client: slot, portrait, model, name in GBK.</summary>
    CreateCharacter,

    /// <summary>Client: non-zero while it is in the background, how many milliseconds to keep the session.</summary>
    Background,

    /// <summary>Client: character ID as text.</summary>
    TalkCharacter
}
