import { makeAutoObservable, observableRef } from 'mobx'
import type { ComponentType, ReactNode } from 'react'
import type { DialogOptions, DialogSize } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { DialogRenderer } from './DialogRenderer.tsx'

/** The dialog that opens above the client's one dialog: a question, or a small form. */
export class DialogStandaloneStore implements DialogOptions {
  readonly sid = 'DialogStandaloneStore'
  readonly provider = () => <DialogRenderer store={this} level="nested" />
  isOpen = false
  preventClose = false
  placement: DialogOptions['placement'] = undefined
  title: ReactNode = ''
  noPadding = false
  size: DialogSize = 'md'
  onlyContent = false
  showOnlyContentCloseButton = false
  className = ''
  transparent = false
  classNames: Record<string, string> = {}
  content: ReactNode | ComponentType = ''
  isDismissable = true
  mobileFluidSheet = false

  constructor(options: DialogOptions = {}) {
    makeAutoObservable(this, { sid: false, provider: false, title: observableRef, content: observableRef })
    Object.assign(this, options, { classNames: { ...options.classNames } })
  }

  /** Members that are not given keep what the last dialog had. */
  setData(data: DialogOptions) {
    Object.assign(this, { showOnlyContentCloseButton: false, ...data })
  }

  close() {
    this.setData({
      isOpen: false,
      title: '',
      content: '',
      size: 'md',
      isDismissable: true,
      mobileFluidSheet: false,
      onlyContent: false,
    })
  }

  static show(options: DialogOptions) {
    const standalone = RootStore.Get(DialogStandaloneStore)
    standalone.setData({ ...options, classNames: { ...options.classNames }, isOpen: true })
  }

  static close() {
    RootStore.Get(DialogStandaloneStore).close()
  }
}
