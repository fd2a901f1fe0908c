import type { EditorMarks } from '../document.ts'

/** The marks that have an element of their own in Markdown, by its name. */
export const elementMarks = {
  mark: 'highlight',
  kbd: 'kbd',
  sub: 'subscript',
  sup: 'superscript',
  u: 'underline',
} as const

/** The marks that are written as a style, by their name in CSS. */
export const styleMarks = {
  'background-color': 'backgroundColor',
  color: 'color',
  'font-family': 'fontFamily',
  'font-size': 'fontSize',
  'font-weight': 'fontWeight',
} as const

/** The marks that a `style` attribute sets, or nothing when it sets more than marks. */
export function marksOfStyle(style = ''): EditorMarks | undefined {
  const marks: EditorMarks = {}
  for (const declaration of style.split(';')) {
    if (!declaration.trim()) continue
    const [, name, value] = /^\s*([\w-]+)\s*:\s*(.*?)\s*$/s.exec(declaration) ?? []
    const mark = Object.entries(styleMarks).find(([property]) => property === name)?.[1]
    if (!mark || !value) return undefined
    marks[mark] = value
  }
  return marks
}
