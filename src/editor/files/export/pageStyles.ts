import formulaStyles from 'katex/dist/katex.min.css?inline'
import { dataUrl } from '../../../platform/dataUrl.ts'
import styles from './page.css?inline'

/** The styles of a page with these contents. They load nothing from elsewhere. */
export async function pageStyles(content: Element): Promise<string> {
  return content.querySelector('.katex') ? `${styles}\n${await withFonts(formulaStyles)}` : styles
}

/** The colours that follow the reader's system. */
export const darkStyles = () =>
  styles.replace(
    /^.*?\.dark\s*(\{[^}]*\}).*$/s,
    '@media screen and (prefers-color-scheme: dark) { :root $1 }',
  )

const fontSource = /src:\s*url\(["']?([^"')]+)["']?\)\s*format\(["']?woff2["']?\)[^;}]*/g

async function withFonts(sheet: string): Promise<string> {
  const sources = new Map<string, string>()
  for (const [source, address = ''] of sheet.matchAll(fontSource)) {
    const response = await fetch(address)
    sources.set(source, `src: url("${await dataUrl(await response.blob())}") format("woff2")`)
  }
  return sheet.replace(fontSource, (source) => sources.get(source) ?? source)
}
