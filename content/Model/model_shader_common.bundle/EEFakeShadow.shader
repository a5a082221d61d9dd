//! use Custom/EEFakeShadow
