export interface SandboxFrame {
  /** Throws before the frame is mounted. */
  readonly window: Pick<Window, 'postMessage'>
  mount(): void
  remove(): void
}

/** The browser functions that a sandbox uses. Tests replace them. */
export interface SandboxEnvironment {
  /** Listens to the window's messages. Returns a cleanup function. */
  listen(onMessage: (event: Pick<MessageEvent, 'source' | 'origin' | 'data'>) => void): () => void
  randomId(): string
  createFrame(document: string): SandboxFrame
}

/** Browser features that are disabled in an App's frame. */
const deniedFeatures = [
  ...[
    'accelerometer',
    'camera',
    'clipboard-read',
    'clipboard-write',
    'geolocation',
    'gyroscope',
    'microphone',
  ],
  ...['payment', 'usb'],
]

export const pageEnvironment: SandboxEnvironment = {
  listen(onMessage) {
    window.addEventListener('message', onMessage)
    return () => window.removeEventListener('message', onMessage)
  },
  randomId: () => crypto.randomUUID(),
  createFrame(source) {
    const frame = document.createElement('iframe')
    // Without `allow-same-origin`, the frame can access neither the page nor its cookies.
    frame.setAttribute('sandbox', 'allow-scripts')
    frame.setAttribute('allow', deniedFeatures.map((feature) => `${feature} 'none'`).join('; '))
    frame.setAttribute('aria-hidden', 'true')
    frame.referrerPolicy = 'no-referrer'
    frame.style.display = 'none'
    frame.srcdoc = source
    return {
      get window() {
        if (!frame.contentWindow) throw new Error('Sandbox frame is not mounted')
        return frame.contentWindow
      },
      mount: () => document.body.append(frame),
      remove: () => frame.remove(),
    }
  },
}
