//! use Engine/Smoke
