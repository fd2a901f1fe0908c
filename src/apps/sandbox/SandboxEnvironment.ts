export interface SandboxFrame {
  /** Throws before the frame is mounted. */
  readonly window: Pick<Window, 'postMessage'>
  mount(): void
  remove(): void
}

/** What a sandbox needs of the page. Tests have one without frames. */
export interface SandboxEnvironment {
  /** Listens to the window's messages. Returns a cleanup function. */
  listen(onMessage: (event: Pick<MessageEvent, 'source' | 'origin' | 'data'>) => void): () => void
  randomId(): string
  createFrame(document: string): SandboxFrame
}

/** Browsers ask the user for none of these in the name of an App. */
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
    // Without the right to its origin, the frame reaches neither the page nor its cookies.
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
