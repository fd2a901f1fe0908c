/** Joins class names and leaves out falsy ones. */
export const classes = (...names: (string | false | undefined)[]) => names.filter(Boolean).join(' ')

/** The kit's props with a plain `className`, not one computed from the component's state. */
export type Styled<Props> = Omit<Props, 'className'> & { className?: string }
