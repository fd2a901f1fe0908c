import { shownLanguage } from '../../texts/shownLanguage.ts'
import { translations } from '../../texts/translations.ts'

/** What cards call a suggested block without text: in English, and by the key of the menus' word in other languages. */
const labels: Record<string, [english: string, key: string]> = {
  audio: ['Audio', 'audio'],
  blockquote: ['Blockquote', 'blockquote'],
  callout: ['Callout', 'callout'],
  code_block: ['Code Block', 'insert-code-block'],
  column: ['Column', 'column'],
  equation: ['Equation', 'equation'],
  file: ['File', 'file'],
  h1: ['Heading 1', 'heading-1'],
  h2: ['Heading 2', 'heading-2'],
  h3: ['Heading 3', 'heading-3'],
  h4: ['Heading 4', 'heading-4'],
  h5: ['Heading 5', 'heading-5'],
  h6: ['Heading 6', 'heading-6'],
  hr: ['Horizontal Rule', 'horizontal-rule'],
  img: ['Image', 'picture-file'],
  media_embed: ['Media', 'media'],
  p: ['Paragraph', 'paragraph'],
  table: ['Table', 'table'],
  toc: ['Table of Contents', 'table-of-contents'],
  toggle: ['Toggle', 'toggle'],
  video: ['Video', 'video'],
}

const listLabels: Record<string, [english: string, key: string]> = {
  todo: ['Todo List', 'todo-list'],
  decimal: ['Ordered List', 'numbered-list'],
  disc: ['List', 'bulleted-list'],
}

export function blockLabel({ type, listStyleType }: { type?: unknown; listStyleType?: unknown }): string {
  const name = String(type)
  const [english, key] = (name === 'p' && listLabels[String(listStyleType)]) || labels[name] || [name, name]
  return shownLanguage() === 'en' ? english : translations.t(key)
}

/** The menus' texts for marks. */
const markKeys: Record<string, string> = {
  backgroundColor: 'background-color',
  bold: 'bold',
  code: 'inline-code',
  color: 'text-color',
  fontFamily: 'font-style',
  fontSize: 'font-size',
  fontWeight: 'font-weight',
  highlight: 'mark-highlight',
  italic: 'italic',
  kbd: 'mark-kbd',
  strikethrough: 'strike',
  subscript: 'mark-subscript',
  superscript: 'mark-superscript',
  underline: 'underline',
}

/** The name of a mark in other languages than English. */
export const markName = (mark: string): string => translations.t(markKeys[mark] ?? mark)
