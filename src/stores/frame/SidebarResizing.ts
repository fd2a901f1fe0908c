import { makeObservable, observable } from 'mobx'
import { clamp } from '../../platform/clamp.ts'
import { inlinePosition } from '../../platform/inlinePosition.ts'
import type { StorageState } from '../state/StorageState.ts'

/** Pixels. */
const minWidth = 200
const maxWidth = 400

export const clampSidebarWidth = (width: number) => clamp(width, minWidth, maxWidth)

/** Resizes the sidebar while its edge is dragged. */
export class SidebarResizing {
  readonly #width: StorageState<number>
  isResizing = false
  /** Reset shortly after the release, or the layout would animate the last step. */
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
    this.#pendingWidth = clampSidebarWidth(inlinePosition(clientX))
    this.#frame ||= requestAnimationFrame(this.#apply)
  }

  /** Sets the value without saving it: only the final width is stored. */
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
