import { isObject } from '../../contracts/isObject.ts'

/** Marks the picker's own controls, which can't be picked. */
export const ownControls = { 'data-translation-feedback-ui': '' }
const ownControl = '[data-translation-feedback-ui]'

const longestText = 1000
const longestLabel = 120
const mostKeys = 5

export const normalizeFeedbackText = (text: string) => text.replaceAll(/\s+/g, ' ').trim()

/** The visible text of an element, or else its label. */
export function feedbackElementText(element: Element): string {
  const candidates = [
    // Never its value, which may be a password.
    element.getAttribute('placeholder'),
    // biome-ignore lint/performance/useDomNodeTextContent: hidden texts are not what people see
    element instanceof HTMLElement ? element.innerText : '',
    element.getAttribute('aria-label'),
    element.getAttribute('title'),
  ]
  for (const candidate of candidates) {
    const text = normalizeFeedbackText(candidate ?? '')
    if (text) return text.slice(0, longestText)
  }
  return ''
}

/** The element itself or its nearest ancestor that has a text. */
export function findFeedbackTarget(node: EventTarget | null): Element | undefined {
  if (!(node instanceof Element) || node.closest(ownControl)) return undefined
  let element: Element | null = node
  while (element && element !== document.body && element !== document.documentElement) {
    if (feedbackElementText(element)) return element
    element = element.parentElement
  }
  return undefined
}

/** "button[role=tab][aria-label=Close]" */
export function describeFeedbackElement(element: Element): string {
  const role = element.getAttribute('role')
  const label = normalizeFeedbackText(element.getAttribute('aria-label') ?? '').slice(0, longestLabel)
  return [element.tagName.toLowerCase(), role && `[role=${role}]`, label && `[aria-label=${label}]`]
    .filter(Boolean)
    .join('')
}

const deepestPath = 8
const namingAttributes = ['data-testid', 'data-onboarding-target', 'data-slot']

/** A CSS-like path of the element and up to seven ancestors. */
export function describeDomPath(element: Element): string {
  const segments: string[] = []
  let current: Element | null = element
  while (current && current !== document.body && segments.length < deepestPath) {
    segments.unshift(segmentOf(current))
    current = current.parentElement
  }
  return segments.join(' > ')
}

function segmentOf(element: Element): string {
  const tag = element.tagName.toLowerCase()
  for (const attribute of namingAttributes) {
    const value = element.getAttribute(attribute)
    if (value && /^[\w-]{1,80}$/.test(value)) return `${tag}[${attribute}=${value}]`
  }
  const alike = [...(element.parentElement?.children ?? [])].filter(
    ({ tagName }) => tagName === element.tagName,
  )
  return alike.length > 1 ? `${tag}:nth-of-type(${alike.indexOf(element) + 1})` : tag
}

/** The dotted translation keys of a text, at most five. */
export function findTranslationKeys(resources: object, text: string): string[] {
  const wanted = normalizeFeedbackText(text)
  const found: string[] = []
  const search = (branch: object, path: string) => {
    for (const [key, value] of Object.entries(branch)) {
      if (found.length === mostKeys) return
      if (typeof value === 'string' && normalizeFeedbackText(value) === wanted) found.push(path + key)
      else if (isObject(value)) {
        search(value, `${path}${key}.`)
      }
    }
  }
  if (wanted) search(resources, '')
  return found
}
