//! use Engine/Overlay
