/** What an operation that outlives a render knows of its caller: whether it is still there. */
export type View = { readonly mounted: boolean };
