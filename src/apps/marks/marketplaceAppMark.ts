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

/** Returns an App's large picture: the publisher's, otherwise the built-in one of a first-party App. */
export const marketplaceAppCover = (appId: string, iconUrl?: string): string | undefined =>
  iconUrl || FIRST_PARTY_APP_COVERS.get(appId)

/** Returns the small picture of a first-party App. Other Apps show their icon. */
export const marketplaceAppMark = (appId: string): string | undefined =>
  FIRST_PARTY_APP_MARKS.get(appId) ?? FIRST_PARTY_APP_COVERS.get(appId)

type Entry = Pick<AppContribution, 'appId' | 'installationId'>

/** Whether an entry belongs to an App under development. */
export const isUnderDevelopment = ({ installationId }: Pick<Entry, 'installationId'>) =>
  installationId.startsWith('dev:')

/** Returns an entry's small picture. Not for Apps under development, which could imitate a first-party App. */
export const entryMark = (entry: Entry) =>
  isUnderDevelopment(entry) ? undefined : marketplaceAppMark(entry.appId)
