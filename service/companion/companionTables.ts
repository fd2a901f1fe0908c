import type { CompanionActivity, SpeciesId } from '../../src/contracts/companion/companion.ts'
import type { Flag } from '../database/columns.ts'

interface CompanionAdoptionTable {
  id: string
  ownerId: string
  speciesId: SpeciesId
  /** At most one of each user. */
  active: Flag
  currentForm: number
  experience: number
  thresholdsJson: string
  completedAt: number | null
  createdAt: number
}

/** Only what the user has changed. */
interface CompanionPreferenceTable {
  ownerId: string
  preferencesJson: string
}

interface CompanionAwardTable {
  id: string
  ownerId: string
  adoptionId: string
  activity: CompanionActivity
  /** What was done. The same earns nothing a second time. */
  occurrence: string
  points: number
  previousForm: number
  currentForm: number
  completed: Flag
  createdAt: number
}

export interface CompanionTables {
  companionAdoption: CompanionAdoptionTable
  companionPreference: CompanionPreferenceTable
  companionAward: CompanionAwardTable
}
