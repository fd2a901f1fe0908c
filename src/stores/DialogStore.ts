import { action, makeObservable, observable, observableRef, when } from 'mobx'
import type { ComponentType, ReactNode } from 'react'
import { whenNobodyWrites } from '../platform/isWriting.ts'
import { RootStore } from './RootStore.ts'

export type DialogSize = 'xs' | 'sm' | 'md' | 'lg' | 'xl' | '2xl' | '3xl' | '4xl' | '5xl' | 'full'

export interface DialogOptions {
  isOpen?: boolean
  /** The user can't close the dialog. */
  preventClose?: boolean
  placement?: 'auto' | 'center' | 'top' | 'top-center' | 'bottom' | 'bottom-center'
  title?: ReactNode
  noPadding?: boolean
  size?: DialogSize
  /** Without frame and header. */
  onlyContent?: boolean
  instantEnter?: boolean
  instantExit?: boolean
  showOnlyContentCloseButton?: boolean
  className?: string
  transparent?: boolean
  /** By part of the dialog. */
  classNames?: Record<string, string>
  content?: ReactNode | ComponentType
  /** A click outside closes the dialog. */
  isDismissable?: boolean
  /** Shown as a bottom sheet on phones. */
  mobileFluidSheet?: boolean
  /** Returns what has the focus after the dialog. Without it, that is what had it before. */
  finalFocus?: () => HTMLElement | null
  /** Called once, after the dialog has closed. */
  onClose?: () => void
}

const resetOnClose: DialogOptions = {
  title: '',
  content: '',
  size: 'md',
  isDismissable: true,
  onlyContent: false,
}

const dialogs = observable.array<DialogState>([], { deep: false })

export const isDialogOpen = () => dialogs.some(({ isOpen }) => isOpen)

/** Whether a dialog is open that only its own buttons may close. A way past it would lose a recording or a new secret. */
export const isDialogKeptOpen = () => dialogs.some(({ isOpen, preventClose }) => isOpen && preventClose)

/** What both dialog stores do. They differ in their level, and in what closing resets. */
export abstract class DialogState implements DialogOptions {
  isOpen = false
  preventClose = false
  placement: DialogOptions['placement'] = undefined
  title: ReactNode = ''
  noPadding = false
  size: DialogSize = 'md'
  onlyContent = false
  instantEnter = false
  instantExit = false
  showOnlyContentCloseButton = false
  className = ''
  transparent = false
  classNames: Record<string, string> = {}
  content: ReactNode | ComponentType = ''
  isDismissable = true
  mobileFluidSheet = false
  finalFocus: DialogOptions['finalFocus'] = undefined
  onClose: DialogOptions['onClose'] = undefined

  protected abstract readonly alsoResetOnClose: DialogOptions

  constructor(options: DialogOptions = {}) {
    // `makeAutoObservable` does not support subclasses.
    const fields = Object.keys(this).map((field) => [field, observableRef])
    makeObservable(this, { ...Object.fromEntries(fields), setData: action, close: action })
    Object.assign(this, options, { classNames: { ...options.classNames } })
    dialogs.push(this)
  }

  /** Omitted options keep the values of the last dialog, except for its animations, `finalFocus` and `onClose`. */
  setData(data: DialogOptions) {
    const defaults = { showOnlyContentCloseButton: false, instantEnter: false, instantExit: false }
    Object.assign(this, { ...defaults, finalFocus: undefined, onClose: undefined, ...data })
  }

  /**
   * Returns a function that closes this content and no other: by the time of an answer, people may write in the next dialog.
   * Inside the content, `useCloseDialog` returns the same.
   */
  show(options: DialogOptions): () => void {
    if (this.isOpen && this.isKept()) void this.showNext(options)
    else {
      // The dialog that it replaces may have had no frame.
      const plain = { ...resetOnClose, ...this.alsoResetOnClose }
      this.setData({ ...plain, ...options, classNames: { ...options.classNames }, isOpen: true })
    }
    return () => this.closeContent(options.content)
  }

  /** Whether another dialog waits instead of replacing this one: a recording, a drawing or a new secret would be lost. */
  protected isKept(): boolean {
    return this.preventClose
  }

  /** Shows a dialog once its place is free. Several that wait come one after the other. */
  async showNext(options: DialogOptions, signal?: AbortSignal): Promise<() => void> {
    do await when(() => !this.isTaken(), { signal })
    while (this.isTaken())
    return this.show(options)
  }

  protected isTaken(): boolean {
    return this.isOpen
  }

  /** `instant` skips the exit animation. */
  close(instant = this.instantExit) {
    const { onClose } = this
    this.setData({
      isOpen: false,
      preventClose: false,
      instantExit: instant,
      ...resetOnClose,
      ...this.alsoResetOnClose,
    })
    // Called last, because it may open the next dialog.
    onClose?.()
  }

  closeContent(content: DialogOptions['content']) {
    if (this.content === content) this.close()
  }
}

/** The main dialog. Opening another one replaces its content. */
export class DialogStore extends DialogState {
  readonly sid = 'DialogStore'
  protected readonly alsoResetOnClose = { noPadding: false }

  static show(options: DialogOptions) {
    return RootStore.Get(DialogStore).show(options)
  }

  static close() {
    RootStore.Get(DialogStore).close()
  }

  /** Also by a recording or a question above it: what opens behind that would take its keys. */
  protected override isTaken() {
    return isDialogOpen()
  }

  /**
   * Returns a function that shows a dialog after a slow answer: in place of the one that is open now, but not while people
   * write, nor before they have closed one that they have opened since.
   */
  static opener() {
    const dialog = RootStore.Get(DialogStore)
    const { content } = dialog
    return async (options: DialogOptions) => {
      await whenNobodyWrites()
      return content && dialog.content === content ? dialog.show(options) : dialog.showNext(options)
    }
  }
}
