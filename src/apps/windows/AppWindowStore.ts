import { makeAutoObservable, observable } from 'mobx'

/** The state that a view has reported, and whether its window is minimised. */
export interface ViewState {
  minimized: boolean
  /** Whether something is running that the user will come back to, such as music. */
  playing: boolean
  label: string
}

interface OpenWindow {
  /** The stacking order: the highest window is in front. */
  height: number
  /** Incremented to restore a minimised window. */
  expandSignal: number
  /** Incremented to minimise the window. */
  minimizeSignal: number
  /** When Back has minimised the window, by `performance.now`. */
  leftAt?: number
  /** Whether the window has come up by itself right after Back. */
  hasReturned?: boolean
}

/** An App that comes up again within this time after Back keeps the user from leaving. In milliseconds. */
const tooSoon = 10_000

/** The open toolbar Apps, by the key of their entry. */
class AppWindowStore {
  /** In the order of opening, not of stacking: an iframe reloads when its element moves in the document. */
  readonly open = observable.map<string, OpenWindow>()
  /** Includes Apps in system windows of the desktop application. */
  readonly states = observable.map<string, ViewState>()

  constructor() {
    makeAutoObservable(this)
  }

  get #top(): number {
    return Math.max(0, ...[...this.open.values()].map(({ height }) => height))
  }

  /** The frontmost visible window. */
  get front(): string | undefined {
    const visible = [...this.open].filter(([key]) => !this.states.get(key)?.minimized)
    return visible.sort(([, a], [, b]) => b.height - a.height)[0]?.[0]
  }

  /** Opens a window, or brings it to the front. */
  show(key: string) {
    const { expandSignal = 0, minimizeSignal = 0 } = this.open.get(key) ?? {}
    this.open.set(key, { height: this.#top + 1, expandSignal: expandSignal + 1, minimizeSignal })
  }

  /** Minimises a window, as the App may have a timer running. Closes it if it came up again the last time. */
  goBack(key: string) {
    const [window, state] = [this.open.get(key), this.states.get(key)]
    if (window?.hasReturned) return this.close(key)
    if (window) {
      window.minimizeSignal += 1
      window.leftAt = performance.now()
    }
    // Don't wait until the window reports it: the next press of Back is for what is behind it.
    if (state) state.minimized = true
  }

  raise(key: string) {
    const window = this.open.get(key)
    if (window && window.height < this.#top) window.height = this.#top + 1
  }

  report(key: string, state: ViewState) {
    const window = this.open.get(key)
    const isBack = this.states.get(key)?.minimized && !state.minimized
    if (window?.leftAt !== undefined && isBack) {
      window.hasReturned = performance.now() - window.leftAt < tooSoon
    }
    this.states.set(key, state)
  }

  forget(key: string) {
    this.states.delete(key)
  }

  close(key: string) {
    this.open.delete(key)
    this.forget(key)
  }
}

export const appWindows = new AppWindowStore()
