/** The properties of a part with a plain class, instead of one computed from the part's state. */
export type Styled<Props> = Omit<Props, 'className'> & { className?: string }
