import { escapeAttribute } from './escapeAttribute.ts'

interface SandboxDocument {
  sessionId: string
  cspNonce: string
  /** The URL of the frame's only script. */
  bootstrapUrl: string
  /** The origin of the host page. */
  hostOrigin: string
}

const localHosts = ['localhost', '127.0.0.1']

/** Accepts HTTPS, and HTTP on this machine for development. */
function readTrustedUrl(text: string): URL | undefined {
  const url = URL.canParse(text) ? new URL(text) : undefined
  const isSafe =
    url?.protocol === 'https:' || (url?.protocol === 'http:' && localHosts.includes(url.hostname))
  return isSafe && !url.username && !url.password ? url : undefined
}

function checkBootstrapUrl(text: string) {
  const url = readTrustedUrl(text)
  if (!url) throw new Error('bootstrapUrl must be an uncredentialed HTTPS URL, except loopback development')
  if (/[?#]/.test(url.href)) throw new Error('bootstrapUrl cannot contain a query or fragment')
  if (!url.pathname.endsWith('.js')) throw new Error('bootstrapUrl must identify a script resource')
}

function originOf(text: string): string {
  const url = readTrustedUrl(text)
  if (!url) throw new Error('hostOrigin must be an uncredentialed HTTPS origin, except loopback development')
  if (text.replace(/\/$/, '') !== url.origin) throw new Error('hostOrigin must contain an exact origin only')
  return url.origin
}

/** Builds the document of an App's hidden frame. Its policy blocks all connections, also for the App's worker. */
export function buildSandboxDocument({
  sessionId,
  cspNonce,
  bootstrapUrl,
  hostOrigin,
}: SandboxDocument): string {
  if (!/^[\w.:-]{8,128}$/.test(sessionId)) throw new Error('Invalid sandbox session ID')
  if (!/^[\w+/-]{22,128}={0,2}$/.test(cspNonce)) throw new Error('Invalid sandbox CSP nonce')
  checkBootstrapUrl(bootstrapUrl)
  const origin = originOf(hostOrigin)
  const policy = [
    "default-src 'none'",
    `script-src 'nonce-${cspNonce}'`,
    'worker-src blob:',
    'child-src blob:',
    "connect-src 'none'",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ')
  return [
    '<!doctype html><html><head><meta charset="utf-8">',
    `<meta http-equiv="Content-Security-Policy" content="${escapeAttribute(policy)}">`,
    '<meta name="referrer" content="no-referrer">',
    `<meta name="quenzo-extension-session" content="${escapeAttribute(sessionId)}">`,
    `<meta name="quenzo-host-origin" content="${escapeAttribute(origin)}">`,
    `</head><body><script nonce="${cspNonce}" src="${escapeAttribute(bootstrapUrl)}"></script></body></html>`,
  ].join('')
}
