//! use Custom/GhostRoll
