/** Whether an event comes from a form field inside or beside the text, and not from the text itself. */
export const isFormField = (target: EventTarget): target is HTMLInputElement | HTMLTextAreaElement =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
