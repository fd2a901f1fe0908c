/** The text of a chat message, without its pictures and tool calls. */
export const messageText = (parts: unknown): string =>
  Array.isArray(parts) ? parts.map((part) => (part.type === 'text' ? (part.text ?? '') : '')).join('') : ''
