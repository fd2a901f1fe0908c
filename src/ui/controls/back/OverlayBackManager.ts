const guardKey = '__quenzoOverlayBack'

interface Layer {
  /** Answers false to stay open. */
  close: () => unknown
  depth: number
}

const tokenOf = (state: unknown) =>
  typeof state === 'object' && state !== null && guardKey in state ? state[guardKey] : undefined

/** What Back closes: the deepest overlay, and of several the one opened last. */
const topmost = (layers: readonly Layer[]) =>
  layers.reduce<Layer | undefined>((top, layer) => (top && top.depth > layer.depth ? top : layer), undefined)

/** How long `whenIdle` waits for a layer to go, should its caller have closed none after all. */
const patience = 100

/**
 * Lets the back button close open overlays instead of leaving the page. While any is open, a guard lies on
 * top of the history: one more entry with the page's own address. Back takes that away, and we answer by
 * closing an overlay; the router must not hear of it.
 */
export class OverlayBackManager {
  private readonly host: Window
  private layers: Layer[] = []
  /** The overlay that was on top when the latest press or key began. */
  private pressed: Layer | undefined
  /** A guard for the open overlays lies on top of the history. */
  private armed = false
  /** We have stepped back to take our own guard away, and its pop is still to come. */
  private removing = false
  private removingDestination = ''
  private href = ''
  private token = ''
  private sequence = 0

  constructor(host: Window) {
    this.host = host
    host.addEventListener('popstate', this.onPop, { capture: true })
    host.addEventListener('pointerdown', this.onPress, { capture: true })
    host.addEventListener('keydown', this.onPress, { capture: true })
  }

  dispose() {
    this.host.removeEventListener('popstate', this.onPop, { capture: true })
    this.host.removeEventListener('pointerdown', this.onPress, { capture: true })
    this.host.removeEventListener('keydown', this.onPress, { capture: true })
  }

  add(close: () => unknown, depth = 0): () => void {
    const layer = { close, depth }
    this.layers.push(layer)
    this.pressed = undefined
    this.arm()
    return () => this.remove(layer)
  }

  arm() {
    if (this.layers.length === 0 || this.armed || this.removing) return
    this.href = this.host.location.href
    this.sequence += 1
    this.token = `${Date.now()}-${this.sequence}`
    this.host.history.pushState({ ...this.host.history.state, [guardKey]: this.token }, '', this.href)
    this.armed = true
  }

  ownsEntry(): boolean {
    return tokenOf(this.host.history.state) === this.token
  }

  /**
   * For whoever closes an overlay and then navigates: the step back that takes the guard away comes late,
   * and would undo a navigation made before it. Settles in a later turn, because in the click itself the
   * overlay is still open and nothing seems to be on its way.
   */
  async whenIdle(): Promise<void> {
    const open = [...this.layers]
    const limit = Date.now() + patience
    const isClosing = () => open.length > 0 && open.every((layer) => this.layers.includes(layer))
    do {
      await new Promise((resolve) => this.host.setTimeout(resolve))
    } while (this.removing || (isClosing() && Date.now() < limit))
  }

  /**
   * Whether a press outside or the Escape key may close the overlay with this `close`. One press closes one
   * overlay: without the memory of its beginning, the same press would go on to the next one below.
   */
  mayClose(close: () => unknown): boolean {
    return (this.pressed ?? topmost(this.layers))?.close === close
  }

  private readonly onPress = () => {
    this.pressed = topmost(this.layers)
  }

  private remove(layer: Layer) {
    this.layers = this.layers.filter((other) => other !== layer)
    if (this.layers.length > 0 || !this.armed) return
    this.armed = false
    if (!this.ownsEntry()) return
    this.removing = true
    this.removingDestination = this.host.location.href
    this.host.history.back()
  }

  private readonly onPop = (event: PopStateEvent) => {
    if (this.removing) this.endRemoval(event)
    else if (this.armed) this.closeTopmost(event)
    else if (tokenOf(event.state) !== undefined) {
      // A guard left behind by a navigation: another page that looks like the one before it.
      event.stopImmediatePropagation()
      this.host.history.back()
    }
  }

  private endRemoval(event: PopStateEvent) {
    this.removing = false
    if (this.host.location.href === this.href) {
      // The address may have changed while the guard was on top, a chosen tab for instance.
      this.host.history.replaceState(this.host.history.state, '', this.removingDestination)
      event.stopImmediatePropagation()
    }
    this.arm()
  }

  private closeTopmost(event: PopStateEvent) {
    // Back from a page that was opened over the overlay: the guard is in place again, the page must change.
    if (this.ownsEntry()) return
    this.armed = false
    if (this.host.location.href !== this.href) return
    event.stopImmediatePropagation()
    const layer = topmost(this.layers)
    if (layer) {
      this.layers = this.layers.filter((other) => other !== layer)
      if (layer.close() === false) this.layers.push(layer)
    }
    this.arm()
  }
}

/**
 * The window's own manager, kept for the life of the page. Made while the code loads, before any router mounts: a
 * window tells its listeners in the order in which they came, and the router must not hear what closes an overlay.
 */
export const overlayBackManager = new OverlayBackManager(window)

/** Await this between closing an overlay and navigating: see `OverlayBackManager.whenIdle`. */
export const whenOverlaysIdle = () => overlayBackManager.whenIdle()
