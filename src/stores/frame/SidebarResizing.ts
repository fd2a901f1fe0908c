import { makeObservable, observable } from 'mobx'
import type { StorageState } from '../StorageState.ts'

const narrowest = 200
const widest = 400

export const withinSidebarBounds = (width: number) => Math.min(Math.max(width, narrowest), widest)

/** Dragging the edge of the sidebar. */
export class SidebarResizing {
  readonly #width: StorageState<number>
  isResizing = false
  /** Outlasts the release a little: else the layout would animate the last step. */
  isDragging = false
  #pendingWidth: number | undefined
  #frame = 0

  constructor(width: StorageState<number>) {
    this.#width = width
    makeObservable(this, { isResizing: observable, isDragging: observable })
  }

  start(event: Pick<Event, 'preventDefault' | 'stopPropagation'>) {
    event.preventDefault()
    event.stopPropagation()
    this.isResizing = true
    this.isDragging = true
    document.addEventListener('mousemove', this.#move)
    document.addEventListener('mouseup', this.#stop)
  }

  #move = ({ clientX }: MouseEvent) => {
    this.#pendingWidth = withinSidebarBounds(clientX)
    this.#frame ||= requestAnimationFrame(this.#apply)
  }

  /** In memory alone: the device learns of the width that stays. */
  #apply = () => {
    this.#frame = 0
    if (this.#pendingWidth !== undefined) this.#width.value = this.#pendingWidth
  }

  #stop = () => {
    document.removeEventListener('mousemove', this.#move)
    document.removeEventListener('mouseup', this.#stop)
    cancelAnimationFrame(this.#frame)
    this.#frame = 0
    this.isResizing = false
    if (this.#pendingWidth !== undefined) this.#width.save(this.#pendingWidth)
    this.#pendingWidth = undefined
    setTimeout(() => {
      this.isDragging = this.isResizing
    }, 50)
  }
}
