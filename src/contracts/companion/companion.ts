// Without the checking library, because screens read this too.

/** Each species with the number of its forms, in the order of the catalogue. */
export const companionForms = {
  lucai: 3,
  mianhuatang: 4,
  fenglingmao: 4,
  leitiaotutu: 4,
  jinbeibei: 3,
  haqiu: 2,
  fuxiaozhua: 3,
  baobao: 2,
  huahuagai: 2,
  nianying: 3,
  rongtuan: 3,
  mitong: 3,
  puchi: 4,
  yanzai: 4,
  yingni: 3,
} as const

export type SpeciesId = keyof typeof companionForms

export type CompanionActivity = 'NOTE_CREATED' | 'NOTE_UPDATED' | 'AI_ANSWERED' | 'APP_ACTIVITY'

export interface CompanionAdoption {
  id: string
  speciesId: SpeciesId
  /** Whether it collects Sparks now. */
  active: boolean
  completedAt: Date | null
  /** From 1. */
  currentForm: number
  /** All Sparks that it has ever collected. */
  experience: number
  /** The Sparks in all that end each form. The last one completes the adoption. */
  thresholds: number[]
}

export interface CompanionPreferences {
  /** Without it nothing earns Sparks. */
  enabled: boolean
  showFloating: boolean
  showDesktop: boolean
  /** Pixels. */
  displaySize: number
  soundEnabled: boolean
  animationsEnabled: boolean
  noteCreatedReward: number
  noteUpdatedReward: number
  aiAnsweredReward: number
  appActivityReward: number
}

export const defaultPreferences: CompanionPreferences = {
  enabled: true,
  showFloating: true,
  showDesktop: true,
  displaySize: 104,
  soundEnabled: false,
  animationsEnabled: true,
  noteCreatedReward: 3,
  noteUpdatedReward: 1,
  aiAnsweredReward: 1,
  appActivityReward: 1,
}

export interface CompanionAward {
  id: string
  points: number
  previousForm: number
  currentForm: number
  /** Whether it completed the adoption. */
  completed: boolean
}

export interface CompanionState {
  activeAdoption: CompanionAdoption | null
  adoptions: CompanionAdoption[]
  preferences: CompanionPreferences
  /** Newest first. */
  recentAwards: CompanionAward[]
  /** Whether a species is left to adopt. */
  canAdopt: boolean
}
