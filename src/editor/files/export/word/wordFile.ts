import { strToU8, zipSync } from 'fflate'
import type { EditorDocument } from '../../../document/document.ts'
import { DocxExportKit } from '../../static/DocxExportKit.tsx'
import { exportedContent } from '../exportedPage.ts'
import { mediaAsLinks } from '../mediaAsLinks.ts'
import { blocksXml } from './blocks.ts'
import { documentXml, fixedParts, textWidth } from './parts.ts'
import { WordDocument } from './WordDocument.ts'
import { wordPictures } from './wordPictures.ts'

const type = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'

/** A note as a Word document, made of its markup with the elements of `DocxExportKit`. */
export async function wordFile(note: EditorDocument): Promise<Blob> {
  const content = await exportedContent(note, DocxExportKit)
  mediaAsLinks(content)
  iconsAsText(content)
  const pictures = await wordPictures(content)
  const word = new WordDocument(pictures)
  const body = blocksXml(content, { width: textWidth, indent: 0, format: {} }, word)
  const texts = { ...fixedParts(), 'word/document.xml': documentXml(body), ...word.parts() }
  const files = Object.entries(texts).map(([name, xml]) => [name, strToU8(xmlHeader + xml)])
  const media = [...pictures.values()].map(({ name, content }) => [`word/media/${name}`, content])
  return new Blob([zipSync(Object.fromEntries([...files, ...media]))], { type })
}

const xmlHeader = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n'

/** Word has characters for what the page draws. The rest of a void element is for the editor. */
function iconsAsText(page: ParentNode) {
  for (const spacer of page.querySelectorAll('[data-slate-spacer]')) spacer.remove()
  for (const box of page.querySelectorAll<HTMLElement>('[data-state]')) {
    box.textContent = box.dataset.state === 'checked' ? '☑' : '☐'
  }
  for (const chevron of page.querySelectorAll('.static-chevron')) chevron.textContent = '▸'
}
