import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import mammoth from 'mammoth'
import { replaceOutsideCode } from '../../../contracts/notes/outsideCode.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import type { EditorDocument } from '../../document/document.ts'
import { htmlToMarkdown } from '../../markdown/html/htmlToMarkdown.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { keepColors } from './wordColors.ts'
import { formulaRules, nameFormulas, storeFormulas } from './wordFormulas.ts'
import { bookmarkItemNumbers, numberLists } from './wordItemNumbers.ts'

/** What the reader leaves out by default. The names of styles are those of Word, and of the documents exported here. */
const styleMap = [
  'u => u',
  'highlight => mark',
  "p[style-name='Title'] => h1:fresh",
  // The last one is that of LibreOffice.
  ...['Quote', 'Intense Quote', 'Quotations'].map(
    (name) => `p[style-name='${name}'] => blockquote > p:fresh`,
  ),
  "p[style-name='Code'] => pre:separator('\\n')",
  "p[style-name='caption'] => p.caption:fresh",
  // The second one is that of LibreOffice.
  ...['toc', 'Contents'].flatMap((name) =>
    ['heading', 1, 2, 3, 4, 5, 6, 7, 8, 9].map(
      (level) => `p[style-name='${name} ${level}'] => p.contents:fresh`,
    ),
  ),
  "r[style-name='Inline Code'] => code",
  "r[style-name='Key'] => kbd",
  ...formulaRules,
]

/** The text of a Word document, with its pictures as data. */
export async function parseWordFile(file: File): Promise<EditorDocument> {
  const { arrayBuffer, colors, comments } = prepare(new Uint8Array(await file.arrayBuffer()))
  const { value } = await mammoth.convertToHtml({ arrayBuffer }, { styleMap: [...colors, ...styleMap] })
  const { body } = new DOMParser().parseFromString(value.replaceAll('\u00A0', ' '), 'text/html')
  numberLists(body)
  separateFootnotes(body)
  removeRepeated(body)
  nameFormulas(body)
  const format = { marks: {}, hasElementMarks: true, isDocument: true }
  const markdown = htmlToMarkdown(body.innerHTML, format)
  if (comments > 0)
    RootStore.Get(ToastPlugin).error(translations.t('word-comments-left-out', { count: comments }))
  return parseNote(replaceOutsideCode(markdown, /^[☐☑☒] /gm, ([box]) => (box === '☐ ' ? '- [ ] ' : '- [x] ')))
}

/** Stores numbers, colours and formulas where the reader keeps them. */
function prepare(file: Uint8Array<ArrayBuffer>) {
  const parts = unzipSync(file)
  const path = Object.keys(parts).find((name) => /^word\/document\d*\.xml$/.test(name)) ?? ''
  const { [path]: text, 'word/numbering.xml': numbering, 'word/styles.xml': styles } = parts
  if (!text) return { arrayBuffer: file.buffer, colors: [], comments: 0 }
  const page = parseXml(text)
  if (numbering) bookmarkItemNumbers(page, parseXml(numbering))
  storeFormulas(page)
  // Other programs colour all texts, also in black, which nobody could read in the dark theme.
  const isOurs = styles && strFromU8(styles).includes('"InlineCode"')
  const colors = isOurs ? keepColors(page) : []
  parts[path] = strToU8(new XMLSerializer().serializeToString(page))
  const comments = page.getElementsByTagName('w:commentReference').length
  return { arrayBuffer: zipSync(parts, { level: 0 }).buffer, colors, comments }
}

const parseXml = (bytes: Uint8Array) => new DOMParser().parseFromString(strFromU8(bytes), 'application/xml')

/** The reader makes a numbered list of them. Elsewhere, each is a box whose link back to the text has its name. */
function separateFootnotes(page: ParentNode) {
  for (const item of page.querySelectorAll('li:is([id^="footnote-"], [id^="endnote-"])')) {
    const note = document.createElement('div')
    note.append(...item.childNodes)
    note.querySelector('a[href*="note-ref-"]')?.setAttribute('id', item.id)
    item.parentElement?.before(note)
    item.remove()
  }
}

/** Removes captions that a picture has as its description too, tables of contents, and links inside the document. */
function removeRepeated(page: ParentNode) {
  let picture = ''
  for (const element of page.querySelectorAll('img, p.caption')) {
    if (element instanceof HTMLImageElement) picture = element.alt
    else if (element.textContent === picture) element.remove()
  }
  for (const entry of page.querySelectorAll('p.contents')) entry.remove()
  for (const link of page.querySelectorAll('a[href^="#"]:not([href*="note-"])')) link.removeAttribute('href')
}
