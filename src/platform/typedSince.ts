/** What stays in a field once a message has arrived: what was typed while it was on its way. */
export const typedSince = (sent: string, text: string): string =>
  text.startsWith(sent) ? text.slice(sent.length).trimStart() : text
