import { makeAutoObservable } from 'mobx'
import { StorageState } from '../../stores/state/StorageState.ts'

/** The tab with the notes of this site. Those of other sites have their origin as key. */
export const ownSite = 'site'
/** The tab with the notes of all followed sites. */
export const allSites = 'recommand'

/** Keeps the selected tab when the user leaves the page. */
class HubStore {
  readonly sid = 'hubStore'
  selectedTab = ownSite
  /** Shows every note as an article. */
  readonly forceBlog = new StorageState({ key: 'forceBlog', default: true })

  constructor() {
    makeAutoObservable(this, { forceBlog: false })
  }

  selectTab(key: string) {
    this.selectedTab = key
  }
}

export const hubStore = new HubStore()
