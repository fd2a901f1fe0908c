import {
  type FeatureCategory,
  featureCategories,
  type RoadmapStage,
  roadmapStages,
} from '../../contracts/feedback/featureRequest.ts'
import type { Translate } from '../../texts/useTranslation.ts'

const categoryKeys: Record<FeatureCategory, string> = {
  ENHANCEMENT: 'feature-request-category-enhancement',
  EDITOR_NOTES: 'feature-request-category-editor-notes',
  AI: 'feature-request-category-ai',
  SHARING_COLLABORATION: 'feature-request-category-sharing',
  MOBILE: 'feature-request-category-mobile',
  INTEGRATIONS_PLUGINS: 'feature-request-category-integrations',
  OTHER: 'feature-request-category-other',
}

const stageKeys: Record<RoadmapStage, string> = {
  CONSIDERING: 'feature-request-roadmap-considering',
  PLANNED: 'feature-request-roadmap-planned',
  IN_PROGRESS: 'feature-request-roadmap-in-progress',
  COMPLETED: 'feature-request-roadmap-completed',
}

const isCategory = (value: string): value is FeatureCategory => Object.hasOwn(categoryKeys, value)
const isStage = (value: string): value is RoadmapStage => Object.hasOwn(stageKeys, value)

/** Returns a translation key. A newer service may send unknown categories. */
export const featureRequestCategoryLabel = (value: string): string =>
  isCategory(value) ? categoryKeys[value] : value

export const featureRequestStageLabel = (value: string | null): string =>
  value !== null && isStage(value) ? stageKeys[value] : 'feature-request-roadmap-none'

export const categoryOptions = (t: Translate) =>
  featureCategories.map((value) => ({ value, label: t(featureRequestCategoryLabel(value)) }))

export const stageOptions = (t: Translate) =>
  roadmapStages.map((value) => ({ value, label: t(featureRequestStageLabel(value)) }))
