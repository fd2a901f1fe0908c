const fields = 'input, textarea, select, [contenteditable="true"]'

/** Whether a key means that people want to write: E, unless it is a letter of something that is being typed. */
export const isEditKey = ({ key, metaKey, ctrlKey, altKey, target }: KeyboardEvent): boolean =>
  key.toLowerCase() === 'e' &&
  !metaKey &&
  !ctrlKey &&
  !altKey &&
  !(target instanceof Element && target.closest(fields))
