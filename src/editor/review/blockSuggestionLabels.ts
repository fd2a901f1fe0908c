/** What cards call a suggested block without text. */
export const blockSuggestionLabels: Record<string, string> = {
  audio: 'Audio',
  blockquote: 'Blockquote',
  callout: 'Callout',
  code_block: 'Code Block',
  column: 'Column',
  equation: 'Equation',
  file: 'File',
  h1: 'Heading 1',
  h2: 'Heading 2',
  h3: 'Heading 3',
  h4: 'Heading 4',
  h5: 'Heading 5',
  h6: 'Heading 6',
  hr: 'Horizontal Rule',
  img: 'Image',
  media_embed: 'Media',
  table: 'Table',
  toc: 'Table of Contents',
  toggle: 'Toggle',
  video: 'Video',
}

const listLabels: Record<string, string> = { todo: 'Todo List', decimal: 'Ordered List', disc: 'List' }

export function blockLabel({ type, listStyleType }: { type?: unknown; listStyleType?: unknown }): string {
  const name = String(type)
  if (name === 'p') return listLabels[String(listStyleType)] ?? 'Paragraph'
  return blockSuggestionLabels[name] ?? name
}
