const guardKey = '__quenzoOverlayBack'

interface Layer {
  /** Returns false to stay open. */
  close: () => unknown
  depth: number
}

const tokenOf = (state: unknown) =>
  typeof state === 'object' && state !== null && guardKey in state ? state[guardKey] : undefined

/** The depth of steps inside a page: below all overlays, and above the page's own layer. */
export const pageStep = -0.5

/** The depth of what stays open while pages come and go below it. */
export const lastingLayer = -0.25

/** The depth of a question, which may come from a popover in a dialog, and leaves it open. */
export const aboveDialogs = 50

/** From this depth on, overlays lie above any other, wherever they are mounted. */
export const aboveAll = 100

/** Layers that a navigation has to wait for. */
const endsWithPage = ({ depth }: Layer) => depth >= 0 || depth === pageStep

/** The layer that a back navigation closes: the deepest one, or the last opened of several at that depth. */
const topmost = (layers: readonly Layer[]) =>
  layers.reduce<Layer | undefined>((top, layer) => (top && top.depth > layer.depth ? top : layer), undefined)

/** Milliseconds after which `whenIdle` stops waiting for an overlay to close. */
const closeTimeout = 100

/**
 * Makes the back button close open overlays instead of leaving the page. While any is open, the history has a guard
 * on top: an extra entry with the same URL. Going back pops it, and we close an overlay and hide the event from the
 * router.
 */
export class OverlayBackManager {
  private readonly host: Window
  private layers: Layer[] = []
  /** The topmost layer at the last `pointerdown` or `keydown`. */
  private pressed: Layer | undefined
  /** The last press was a `keydown`: an overlay that opens now is opened by keyboard. */
  isKeyPressed = false
  /** The guard is on top of the history. */
  private armed = false
  /** We called `history.back()` to remove the guard, and its `popstate` is still pending. */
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

  /** No overlay is open, and none is on its way out. Layers that outlast the page do not count. */
  get isIdle(): boolean {
    return !this.removing && !this.layers.some(endsWithPage)
  }

  ownsEntry(): boolean {
    return tokenOf(this.host.history.state) === this.token
  }

  /**
   * Await this between closing an overlay and navigating. Removing the guard is asynchronous, and would undo a
   * navigation that came first. Steps inside the page end here. Never resolves synchronously: in the click handler the
   * overlay is still registered.
   */
  async whenIdle(): Promise<void> {
    for (const layer of this.layers.filter(({ depth }) => depth === pageStep)) this.remove(layer)
    const open = this.layers.filter(endsWithPage)
    const limit = Date.now() + closeTimeout
    const isClosing = () => open.length > 0 && open.every((layer) => this.layers.includes(layer))
    do {
      await new Promise((resolve) => this.host.setTimeout(resolve))
    } while (this.removing || (isClosing() && Date.now() < limit))
  }

  /**
   * Whether a click outside or Escape may close the overlay with this `close`. Compares with the topmost overlay at
   * the start of the event, or one click would close several overlays. Other events, such as a turn of the wheel, have
   * no such start.
   */
  mayClose(close: () => unknown, isPress = true): boolean {
    return ((isPress && this.pressed) || topmost(this.layers))?.close === close
  }

  /** Whether the current event is for the page, as no overlay was open at its start. */
  get isForPage(): boolean {
    return ((this.pressed ?? topmost(this.layers))?.depth ?? -1) < 0
  }

  /** A report or a guide is open, which lies above every dialog. */
  get isCovered(): boolean {
    return this.layers.some(({ depth }) => depth >= aboveAll)
  }

  private readonly onPress = ({ type }: Event) => {
    this.pressed = topmost(this.layers)
    this.isKeyPressed = type === 'keydown'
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
      // A guard left behind by a navigation: skip it, as it shows the same page again.
      event.stopImmediatePropagation()
      this.host.history.back()
    }
  }

  private endRemoval(event: PopStateEvent) {
    this.removing = false
    if (this.host.location.href === this.href) {
      // Keep a URL that was replaced while the guard was on top, for instance by switching tabs.
      this.host.history.replaceState(this.host.history.state, '', this.removingDestination)
      event.stopImmediatePropagation()
    }
    this.arm()
  }

  private closeTopmost(event: PopStateEvent) {
    // Back from a page opened above the overlay: the guard is on top again, and the router must handle this.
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
 * Created at import, before any router mounts: listeners run in the order in which they were added, and this one must
 * be able to stop the event before the router sees it.
 */
export const overlayBackManager = new OverlayBackManager(window)

/** Await this between closing an overlay and navigating: see `whenIdle`. */
export const whenOverlaysIdle = () => overlayBackManager.whenIdle()
