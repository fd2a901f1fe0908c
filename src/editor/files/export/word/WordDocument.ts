import { escapeXml } from '../xmlText.ts'
import { numberingXml } from './parts.ts'
import type { WordPicture } from './wordPictures.ts'

const kinds: Record<string, string> = {
  decimal: 'decimal',
  'lower-alpha': 'lowerLetter',
  'upper-alpha': 'upperLetter',
  'lower-roman': 'lowerRoman',
  'upper-roman': 'upperRoman',
}
/** In the order of `numberingXml`. The first one are bullets. */
const definitions = ['bullet', ...Object.values(kinds)]
const bullets = 1

interface Counter {
  id: number
  kind: string
  next: number
}

/** Collects what the text of a Word document refers to: links, pictures, lists and places. */
export class WordDocument {
  readonly #pictures: ReadonlyMap<HTMLImageElement, WordPicture>
  readonly #links: string[] = []
  readonly #lists = [{ definition: 0, level: 0, start: 1 }]
  #counters: Counter[] = []
  #count = 0

  constructor(pictures: ReadonlyMap<HTMLImageElement, WordPicture>) {
    this.#pictures = pictures
  }

  link(address: string, runs: string): string {
    if (address.startsWith('#')) {
      return `<w:hyperlink w:anchor="${bookmarkName(address.slice(1))}">${runs}</w:hyperlink>`
    }
    return `<w:hyperlink r:id="link${this.#links.push(address)}">${runs}</w:hyperlink>`
  }

  bookmark(id: string): string {
    this.#count += 1
    return `<w:bookmarkStart w:id="${this.#count}" w:name="${bookmarkName(id)}"/><w:bookmarkEnd w:id="${this.#count}"/>`
  }

  pictureRun(image: HTMLImageElement, room: number): string {
    const picture = this.#pictures.get(image)
    if (!picture) return ''
    this.#count += 1
    return pictureXml(picture, { id: this.#count, room, alt: image.alt })
  }

  /** The properties of a list item. One that counts on continues the list before it. */
  numbering(style: string, depth: number, number: number): string {
    // Word has nine levels.
    const level = Math.min(depth, 8)
    const kind = kinds[style]
    if (!kind) return numberingProperties(bullets, level)
    const counter = this.#counters[level]
    const continues = counter?.kind === kind && counter.next === number && number !== 1
    const id = continues
      ? counter.id
      : this.#lists.push({ definition: definitions.indexOf(kind), level, start: number })
    this.#counters = [...this.#counters.slice(0, level)]
    this.#counters[level] = { id, kind, next: number + 1 }
    return numberingProperties(id, level)
  }

  /** The files that belong to the text. */
  parts(): Record<string, string> {
    const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'
    const links = this.#links.map(
      (address, index) =>
        `<Relationship Id="link${index + 1}" Type="${office}/hyperlink" Target="${escapeXml(address)}" TargetMode="External"/>`,
    )
    const pictures = [...this.#pictures.values()].map(
      ({ name }) =>
        `<Relationship Id="${name.replace('.', '')}" Type="${office}/image" Target="media/${name}"/>`,
    )
    return {
      'word/numbering.xml': numberingXml(definitions, this.#lists),
      'word/_rels/document.xml.rels': `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="styles" Type="${office}/styles" Target="styles.xml"/><Relationship Id="numbering" Type="${office}/numbering" Target="numbering.xml"/>${links.join('')}${pictures.join('')}</Relationships>`,
    }
  }
}

const numberingProperties = (id: number, level: number) =>
  `<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${id}"/></w:numPr>`

/** Word allows letters, digits and underscores, and hides names that begin with an underscore. */
const bookmarkName = (id: string) => `h${id.replace(/\W/g, '_')}`.slice(0, 40)

const unitsPerPixel = 9525
const unitsPerTwip = 635

function pictureXml(
  { name, width, height, shown }: WordPicture,
  { id, room, alt }: { id: number; room: number; alt: string },
): string {
  const mostWide = room * unitsPerTwip
  const wanted = shown?.endsWith('%')
    ? (mostWide * Number.parseFloat(shown)) / 100
    : (Number.parseFloat(shown ?? '') || width) * unitsPerPixel
  const cx = Math.round(Math.min(wanted, mostWide))
  const cy = Math.round((cx * height) / width)
  const drawing = 'http://schemas.openxmlformats.org/drawingml/2006'
  const size = `cx="${cx}" cy="${cy}"`
  return `<w:r><w:drawing><wp:inline><wp:extent ${size}/><wp:docPr id="${id}" name="${name}" descr="${escapeXml(alt)}"/><a:graphic xmlns:a="${drawing}/main"><a:graphicData uri="${drawing}/picture"><pic:pic xmlns:pic="${drawing}/picture"><pic:nvPicPr><pic:cNvPr id="${id}" name="${name}"/><pic:cNvPicPr/></pic:nvPicPr><pic:blipFill><a:blip r:embed="${name.replace('.', '')}"/><a:stretch><a:fillRect/></a:stretch></pic:blipFill><pic:spPr><a:xfrm><a:off x="0" y="0"/><a:ext ${size}/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></pic:spPr></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>`
}
