import { makeAutoObservable, observable } from 'mobx'

/** What a view says of itself, and whether its window is minimised. */
export interface ViewState {
  minimized: boolean
  /** It has something going on that people want to come back to, such as music. */
  playing: boolean
  label: string
}

interface OpenWindow {
  /** The higher, the nearer to the front. */
  height: number
  /** Each increase brings a minimised window back. */
  expandSignal: number
  /** Each increase minimises the window. */
  minimizeSignal: number
}

/** The Apps of the toolbar that are open, by the keys of their entries. */
class AppWindowStore {
  /** In the order in which they were opened, whichever is in front: a frame starts over when its element moves. */
  readonly open = observable.map<string, OpenWindow>()
  /** Also of Apps that the desktop application shows in windows of the system. */
  readonly states = observable.map<string, ViewState>()

  constructor() {
    makeAutoObservable(this)
  }

  get #top(): number {
    return Math.max(0, ...[...this.open.values()].map(({ height }) => height))
  }

  /** The window that people see in front of all others. */
  get front(): string | undefined {
    const visible = [...this.open].filter(([key]) => !this.states.get(key)?.minimized)
    return visible.sort(([, a], [, b]) => b.height - a.height)[0]?.[0]
  }

  /** Opens a window, or brings it to the front. */
  show(key: string) {
    const { expandSignal = 0, minimizeSignal = 0 } = this.open.get(key) ?? {}
    this.open.set(key, { height: this.#top + 1, expandSignal: expandSignal + 1, minimizeSignal })
  }

  minimize(key: string) {
    const [window, state] = [this.open.get(key), this.states.get(key)]
    if (window) window.minimizeSignal += 1
    // Before the window reports it: another press of Back is for what lies behind.
    if (state) state.minimized = true
  }

  raise(key: string) {
    const window = this.open.get(key)
    if (window && window.height < this.#top) window.height = this.#top + 1
  }

  report(key: string, state: ViewState) {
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
