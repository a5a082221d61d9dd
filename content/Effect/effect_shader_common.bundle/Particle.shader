//! use Engine/Particle
