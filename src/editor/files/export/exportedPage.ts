import { type Descendant, ElementApi, type SlatePlugins } from 'platejs'
import { withoutRemarks } from '../../../contracts/notes/withoutRemarks.ts'
import { settleLines } from '../../../markdown/text/settleLines.ts'
import { hasRightToLeft } from '../../../texts/ownDirection.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { withoutTrailingLine } from '../../document/trailingLine.ts'
import { withoutDiscussions } from '../../writing/saving/withoutDiscussions.ts'
import { renderDocument } from '../static/renderDocument.ts'
import { embedPictures } from './embedPictures.ts'
import { darkStyles, pageStyles } from './pageStyles.ts'

/** A note as a page without scripts, which needs nothing else to look as it should. */
export async function exportedPage(note: EditorDocument): Promise<string> {
  // Readers would find remarks in the source of the page.
  const content = await exportedContent(note.map(emptyRemarks).filter(isBlock))
  content.style.padding = '0 calc(50% - 350px)'
  return `<!DOCTYPE html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0">
<meta name="color-scheme" content="light dark">
<style>${await pageStyles(content)}
${darkStyles()}
:root { --font-sans: 'Inter', 'Inter Fallback'; --font-mono: 'JetBrains Mono', 'JetBrains Mono Fallback'; }</style>
</head>
<body>${content.outerHTML}</body>
</html>`
}

function emptyRemarks(node: Descendant): Descendant {
  if (!ElementApi.isElement(node)) return node
  if (typeof node.source === 'string') return { ...node, source: withoutRemarks(node.source) }
  return { ...node, children: node.children.map(emptyRemarks) }
}

/** The element with the text of a note as it is stored, without comments and removed words, and with its pictures inside. */
export async function exportedContent(note: EditorDocument, plugins?: SlatePlugins): Promise<HTMLElement> {
  const stored = withoutTrailingLine(withoutDiscussions(note).filter(isBlock))
  const { body } = new DOMParser().parseFromString(await renderDocument(stored, plugins), 'text/html')
  await embedPictures(body)
  const [content] = body.children
  if (!(content instanceof HTMLElement)) throw new Error('The page is empty')
  content.classList.add('exported-note')
  // Without a language, Chinese characters have their Japanese forms, and a German text is read aloud as English.
  content.lang = document.documentElement.lang
  for (const block of content.children) if (hasRightToLeft(block.textContent ?? '')) settleLines(block)
  return content
}
