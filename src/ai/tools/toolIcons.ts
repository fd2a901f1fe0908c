/** The icon of a tool, by the id that is stored with it. */
const aiToolIcons = new Map([
  ['calendar', 'fluent-emoji-flat:spiral-calendar'],
  ['analysis', 'navigation:notes'],
  ['organize', 'navigation:notes'],
  ['checklist', 'tabler:list'],
  ['connections', 'fluent-emoji-flat:link'],
  ['image', 'fluent-emoji-flat:artist-palette'],
])

export const aiToolIconName = (id: string) => aiToolIcons.get(id) ?? 'fluent-emoji-flat:sparkles'
