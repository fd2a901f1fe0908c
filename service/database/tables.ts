import type { AccountTables } from '../accounts/accountTables.ts'
import type { AdministrationTables } from '../administration/administrationTables.ts'
import type { AgentTables } from '../agents/agentTables.ts'
import type { AiTables } from '../ai/aiTables.ts'
import type { MeaningTables } from '../ai/meaning/meaningTables.ts'
import type { AppTables } from '../apps/appTables.ts'
import type { CompanionTables } from '../companion/companionTables.ts'
import type { FeedbackTables } from '../feedback/feedbackTables.ts'
import type { FileTables } from '../files/fileTables.ts'
import type { ImportTables } from '../imports/importTables.ts'
import type { NoteTables } from '../notes/noteTables.ts'
import type { OnboardingTables } from '../onboarding/onboardingTables.ts'
import type { PublishingTables } from '../publishing/publishingTables.ts'
import type { TagTables } from '../tags/tagTables.ts'
import type { TokenTables } from '../tokens/tokenTables.ts'

/**
 * Times are in milliseconds since the epoch, flags are 0 or 1, and columns ending in "Json" contain JSON. The auth
 * library creates its own tables.
 */
export interface Tables
  extends AccountTables,
    AdministrationTables,
    AgentTables,
    AiTables,
    MeaningTables,
    AppTables,
    CompanionTables,
    TokenTables,
    NoteTables,
    TagTables,
    FileTables,
    PublishingTables,
    FeedbackTables,
    OnboardingTables,
    ImportTables {}
