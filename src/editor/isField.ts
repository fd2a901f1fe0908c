/** Whether an event comes from a field of its own in the text or beside it, and not from the text. */
export const isField = (target: EventTarget): target is HTMLInputElement | HTMLTextAreaElement =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
