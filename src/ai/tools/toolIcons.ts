/** Icons by the id that is stored with a tool. */
const aiToolIcons = new Map([
  ['calendar', 'fluent-emoji-flat:spiral-calendar'],
  ['analysis', 'navigation:notes'],
  ['organize', 'navigation:notes'],
  ['checklist', 'tabler:list'],
  ['connections', 'fluent-emoji-flat:link'],
  ['image', 'fluent-emoji-flat:artist-palette'],
])

export const aiToolIconName = (id: string) => aiToolIcons.get(id) ?? 'fluent-emoji-flat:sparkles'
