import type { Capability } from '../../../contracts/apps/vocabulary.ts'
import { escapeAttribute } from '../../sandbox/escapeAttribute.ts'
import { storableFiles } from '../messages/customViewMessage.ts'
import { addScriptNonces } from './addScriptNonces.ts'
import { endOfTag } from './endOfTag.ts'
import { installViewBridge } from './installViewBridge.ts'

/** Without `allow-same-origin`, a view can access neither the page nor its cookies. */
export const CUSTOM_VIEW_SANDBOX = 'allow-scripts'

export interface CustomViewDocument {
  /** The App's original page. */
  html: string
  viewId: string
  /** Must be new for each document. */
  nonce: string
  networkDomains: readonly string[]
  capabilities: readonly Capability[]
  theme: 'dark' | 'light'
  locale: string
  presentation?: 'embedded'
  windowTitlebarHeight?: number
  /** The record to show first. */
  launchEntityId?: string
  /** The purpose of opening the view, as defined by the App. */
  launchIntent?: string
}

function checkDocument({ html, viewId, nonce }: CustomViewDocument) {
  if (!/^[a-z][a-z\d]*(?:[.-][a-z\d]+)*$/.test(viewId)) throw new Error('INVALID_CUSTOM_VIEW_ID')
  if (!/^[\w+/-]{22,128}={0,2}$/.test(nonce)) throw new Error('INVALID_CUSTOM_VIEW_NONCE')
  if (behindFirst('html', html) === undefined) throw new Error('INVALID_CUSTOM_VIEW_DOCUMENT')
  // Uses a parser, because attributes can be written in many ways.
  const metas = new DOMParser().parseFromString(html, 'text/html').querySelectorAll('meta[http-equiv]')
  for (const meta of metas) {
    const name = meta.getAttribute('http-equiv')?.trim().toLowerCase() ?? ''
    if (['content-security-policy', 'refresh'].includes(name)) throw new Error('CUSTOM_VIEW_POLICY_OVERRIDE')
  }
}

/**
 * Returns the position after the first start tag with this name. Don't use a pattern for the whole tag: it would restart
 * at each `<html`, and a malicious page with many of them would freeze the tab.
 */
function behindFirst(name: 'html' | 'head', html: string): number | undefined {
  const start = html.search(new RegExp(`<${name}[\\s/>]`, 'i'))
  return start < 0 ? undefined : endOfTag(html, start)
}

function policyOf({ nonce, networkDomains, capabilities }: CustomViewDocument): string {
  const domains = networkDomains.map((domain) => (domain === '*' ? 'https:' : `https://${domain}`))
  const sourcesWith = (capability: Capability) =>
    capabilities.includes(capability) ? [...new Set(domains)].join(' ') : ''
  const sources = sourcesWith('network:http')
  return [
    "default-src 'none'",
    `script-src 'nonce-${nonce}'`,
    "style-src 'unsafe-inline'",
    `connect-src ${sources || "'none'"}`,
    // The address of a picture or film can carry data away, too.
    `img-src data: blob: ${sources}`.trim(),
    `media-src ${sourcesWith('network:stream') || "'none'"}`,
    ...['font-src', 'object-src', 'frame-src', 'base-uri', 'form-action'].map(
      (directive) => `${directive} 'none'`,
    ),
  ].join('; ')
}

/** A second policy that blocks external scripts. A view can read its nonce and could load them with it. */
const inlineScriptsOnly = "script-src 'unsafe-inline'"

const policyTag = (policy: string) =>
  `<meta http-equiv="Content-Security-Policy" content="${escapeAttribute(policy)}">`

const mostTitlebarPixels = 256

/** The attributes of a view's root element that describe where it is shown. */
function rootValues(options: CustomViewDocument) {
  const { locale, theme, presentation, launchEntityId = '', launchIntent = '' } = options
  const { windowTitlebarHeight: height = 0 } = options
  const titlebar = Number.isFinite(height) ? Math.min(mostTitlebarPixels, Math.max(0, Math.round(height))) : 0
  return {
    titlebarHeight: `${titlebar}px`,
    dataset: {
      quenzoLocale: /^[a-z]{2,3}(?:-[a-z\d]{2,8})*$/i.test(locale) ? locale : 'en',
      quenzoTheme: theme,
      quenzoMode: presentation === 'embedded' ? 'embedded' : 'expanded',
      quenzoEntityId: launchEntityId.length <= 128 ? launchEntityId : '',
      quenzoLaunchIntent: /^[a-z][a-z\d-]{0,63}$/.test(launchIntent) ? launchIntent : '',
    },
  }
}

/** Runs inside the view, like `installViewBridge`. */
function setRootValues({ titlebarHeight, dataset }: ReturnType<typeof rootValues>) {
  const root = document.documentElement
  root.lang = dataset.quenzoLocale
  Object.assign(root.dataset, dataset)
  root.style.setProperty('--quenzo-window-titlebar-height', titlebarHeight)
}

/** Returns a script that calls the function in the view. Escapes `<`, or a value could close the script tag. */
const callScript = <Value>(nonce: string, run: (value: Value) => unknown, value: Value) =>
  `<script nonce="${escapeAttribute(nonce)}">(${run})(${JSON.stringify(value).replaceAll('<', '\\u003c')})</script>`

/** Adds the policies and the bridge to an App's page, so that it can only do what the user has granted. */
export function buildCustomViewDocument(options: CustomViewDocument): string {
  checkDocument(options)
  const { nonce, viewId } = options
  const policies = policyTag(policyOf(options)) + policyTag(inlineScriptsOnly)
  const head = [
    policies,
    '<meta name="referrer" content="no-referrer">',
    // The bridge doesn't see presses on links that the App stops on their way. The sandbox refuses these new windows.
    '<base target="_blank">',
    callScript(nonce, setRootValues, rootValues(options)),
    callScript(nonce, installViewBridge, { viewId, files: storableFiles }),
  ].join('')
  const html = addScriptNonces(options.html, nonce)
  const headStart = behindFirst('head', html)
  const position = headStart ?? behindFirst('html', html)
  const added = headStart === undefined ? `<head>${head}</head>` : head
  const page = html.slice(0, position) + added + html.slice(position)
  // Also add the policies at the start: the apparent head may be in a comment, or a script may come before it.
  return `<!doctype html>${policies}${page}`
}
