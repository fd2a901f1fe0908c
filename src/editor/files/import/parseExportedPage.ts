import type { Descendant } from 'platejs'
import type { EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { marks } from '../../markdown/marks.ts'
import { parseNote } from '../../markdown/parseNote.ts'
import { serializeMarkdown } from '../../markdown/serialize/serializeMarkdown.ts'

/** The note in a page that was exported here. Empty for any other page. */
export async function parseExportedPage(file: File): Promise<EditorDocument> {
  // Nothing in this document runs or loads.
  const page = new DOMParser().parseFromString(await file.text(), 'text/html')
  const content = page.querySelector('[data-slate-editor]')
  if (!content) return []
  // Anybody may have written the page, so that its nodes can be anything. Markdown leaves of them what a note may contain.
  return parseNote(serializeMarkdown(readNodes(content).filter(isBlock)))
}

function readNodes(parent: Element): Descendant[] {
  return [...parent.children].flatMap((element) => {
    // Formulas and icons are not text.
    if (!(element instanceof HTMLElement)) return []
    if ('slateLeaf' in element.dataset) return [readText(element)]
    const children = readNodes(element)
    const properties = element.dataset.node
    if (properties === undefined) return children
    const picture = element.querySelector('img')?.getAttribute('src')
    return [
      {
        type: 'p',
        ...JSON.parse(properties),
        // The address of a picture opens in the account that it was exported from.
        ...(picture?.startsWith('data:') && element.matches('.slate-img') && { url: picture }),
        children: children.length > 0 ? children : [{ text: '' }],
      },
    ]
  })
}

/** The framework writes the marks of a text into attributes. */
function readText({ dataset, textContent }: HTMLElement): Descendant {
  const own = marks.flatMap((mark) => {
    const value = dataset[`slate${mark[0]?.toUpperCase()}${mark.slice(1)}`]
    return value ? [[mark, value === 'true' ? true : value]] : []
  })
  return { ...Object.fromEntries(own), text: textContent.replaceAll('\uFEFF', '') }
}
