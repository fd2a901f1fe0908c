import { isSourceCode, sourceText } from './sourceCode.ts'

const boxes =
  'div, section, header, footer, nav, aside, address, center, figcaption, details, summary, dl, dt, dd, pre'

/** Whether copied HTML parts its lines by more than paragraphs and lists. The editor's own paste would join their words. */
export function hasSeparateLines(html: string): boolean {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  const all = body.textContent.trim()
  const isPart = ({ textContent }: Element) => textContent.trim() !== '' && textContent.trim() !== all
  return (
    [...body.querySelectorAll(boxes)].some(isPart) ||
    [...body.querySelectorAll('*')].some(
      (element) => isSourceCode(element) && sourceText(element).trim().includes('\n'),
    )
  )
}
