/** The frame that every message stands in. */
export const card = 'rounded-lg border border-border bg-raised text-foreground text-sm shadow-floating'
