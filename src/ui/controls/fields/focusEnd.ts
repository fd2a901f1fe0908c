/** Continues a text behind its last word. Browsers would begin before the first. */
export function focusEnd(field: HTMLTextAreaElement | null) {
  field?.focus()
  field?.setSelectionRange(field.value.length, field.value.length)
}
