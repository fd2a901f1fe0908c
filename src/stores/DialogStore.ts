import { makeAutoObservable, observableRef } from 'mobx'
import type { ComponentType, ReactNode } from 'react'
import { RootStore } from './RootStore.ts'

export type DialogSize = 'xs' | 'sm' | 'md' | 'lg' | 'xl' | '2xl' | '3xl' | '4xl' | '5xl' | 'full'

export interface DialogOptions {
  isOpen?: boolean
  /** Nothing that people do closes the dialog. */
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
  /** A press beside the dialog closes it. */
  isDismissable?: boolean
  /** Phones show it as a sheet that people drag. */
  mobileFluidSheet?: boolean
  /** Called once, when the dialog has closed. */
  onClose?: () => void
}

/** The client's one dialog. Opening a second one replaces the first in its place. */
export class DialogStore implements DialogOptions {
  readonly sid = 'DialogStore'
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
  onClose: DialogOptions['onClose'] = undefined

  constructor(options: DialogOptions = {}) {
    makeAutoObservable(this, { sid: false, title: observableRef, content: observableRef })
    Object.assign(this, options, { classNames: { ...options.classNames } })
  }

  /** Members that are not given keep what the last dialog had, except for its ways to enter, leave and end. */
  setData(data: DialogOptions) {
    const fresh = { showOnlyContentCloseButton: false, instantEnter: false, instantExit: false }
    Object.assign(this, { ...fresh, onClose: undefined, ...data })
  }

  /** At once, or with the dialog's movement. */
  close(instant = false) {
    const { onClose } = this
    this.setData({
      isOpen: false,
      instantExit: instant,
      title: '',
      content: '',
      size: 'md',
      noPadding: false,
      isDismissable: true,
      onlyContent: false,
    })
    // Last, so that a dialog which it opens stays open.
    onClose?.()
  }

  static show(options: DialogOptions) {
    RootStore.Get(DialogStore).setData({ ...options, classNames: { ...options.classNames }, isOpen: true })
  }

  static close() {
    RootStore.Get(DialogStore).close()
  }
}
