/**
 * Whether a key belongs to an input method that composes a character, such as the Enter that chooses it. Safari
 * ends the composing before it reports that key, and marks it by its number alone.
 */
export const isForInputMethod = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === 229
