//! use Custom/EEFakeShadowUI
