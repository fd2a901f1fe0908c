import { makeAutoObservable } from 'mobx'
import { StorageState } from '../../stores/state/StorageState.ts'

/** What the hub shows, as long as the application runs. */
class HubStore {
  readonly sid = 'hubStore'
  /** "home" has the notes of this site, "recommand" those of all followed sites. */
  currentListType: 'home' | 'recommand' | 'site' = 'home'
  /** The followed site whose notes are shown. */
  currentSiteURL = ''
  /** Shows every note as an article. */
  readonly forceBlog = new StorageState({ key: 'forceBlog', default: true })

  constructor() {
    makeAutoObservable(this, { forceBlog: false })
  }

  get selectedTab(): string {
    if (this.currentListType === 'home') return 'site'
    return this.currentListType === 'site' ? this.currentSiteURL : 'recommand'
  }

  selectTab(key: string) {
    this.currentListType = key === 'site' ? 'home' : key === 'recommand' ? 'recommand' : 'site'
    this.currentSiteURL = this.currentListType === 'site' ? key : ''
  }
}

export const hubStore = new HubStore()
