/**
 * Whether a key press belongs to an IME composition, such as the Enter that picks a candidate. Safari ends the
 * composition before that keydown, and marks it by its key code alone.
 */
export const isForInputMethod = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === 229
