import type { AppContribution } from '../../contracts/apps/appContribution.ts'

const FIRST_PARTY_APP_COVERS = new Map([
  ['cloud.quenzo.api-playground', '/marketplace/quenzo-api-playground.png'],
  ['cloud.quenzo.memory-cards', '/marketplace/quenzo-memory-cards-v4.png'],
  ['cloud.quenzo.vault', '/marketplace/quenzo-vault-v4.png'],
  ['cloud.quenzo.habits', '/marketplace/quenzo-habit-tracker-v4.png'],
  ['cloud.quenzo.kanban', '/marketplace/quenzo-kanban-v4.png'],
  ['cloud.quenzo.mind-map', '/marketplace/quenzo-mind-map-v4.png'],
  ['cloud.quenzo.pomodoro', '/marketplace/quenzo-pomodoro-v5.png'],
  ['cloud.quenzo.radio', '/marketplace/quenzo-radio-v5.png'],
])

const FIRST_PARTY_APP_MARKS = new Map([
  ['cloud.quenzo.api-playground', '/marketplace/quenzo-api-playground-cutout.png'],
  ['cloud.quenzo.memory-cards', '/marketplace/quenzo-memory-cards-mark.svg'],
  ['cloud.quenzo.vault', '/marketplace/quenzo-vault-mark.svg'],
  ['cloud.quenzo.habits', '/marketplace/quenzo-habit-tracker-mark.svg'],
  ['cloud.quenzo.kanban', '/marketplace/quenzo-kanban-mark.svg'],
  ['cloud.quenzo.mind-map', '/marketplace/quenzo-mind-map-mark.svg'],
  ['cloud.quenzo.pomodoro', '/marketplace/quenzo-pomodoro-cutout.png'],
  ['cloud.quenzo.radio', '/marketplace/quenzo-radio-cutout.png'],
])

/** The large picture of an App: the publisher's own, else the one that we drew for it. */
export const marketplaceAppCover = (appId: string, iconUrl?: string): string | undefined =>
  iconUrl || FIRST_PARTY_APP_COVERS.get(appId)

/** The small picture of one of our own Apps. Others show their icon. */
export const marketplaceAppMark = (appId: string): string | undefined =>
  FIRST_PARTY_APP_MARKS.get(appId) ?? FIRST_PARTY_APP_COVERS.get(appId)

type Entry = Pick<AppContribution, 'appId' | 'installationId'>

/** Runs on its maker's machine. */
export const isUnderDevelopment = ({ installationId }: Pick<Entry, 'installationId'>) =>
  installationId.startsWith('dev:')

/** The small picture of an App's entry. Under development it has none: any program could pose as an App of ours. */
export const entryMark = (entry: Entry) =>
  isUnderDevelopment(entry) ? undefined : marketplaceAppMark(entry.appId)
