//! use Custom/GPUBillboard
