import { accountRouter } from './routers/accountRouter.ts'
import { agentRunRouter } from './routers/agentRunRouter.ts'
import { agentTokenRouter } from './routers/agentTokenRouter.ts'
import { aiKeyRouter } from './routers/aiKeyRouter.ts'
import { aiRecipeRouter } from './routers/aiRecipeRouter.ts'
import { aiRouter } from './routers/aiRouter.ts'
import { analyticsRouter } from './routers/analyticsRouter.ts'
import { appContributionRouter } from './routers/appContributionRouter.ts'
import { appInstallationRouter } from './routers/appInstallationRouter.ts'
import { appMarketplaceRouter } from './routers/appMarketplaceRouter.ts'
import { attachmentRouter } from './routers/attachmentRouter.ts'
import { blogRouter } from './routers/blogRouter.ts'
import { bugReportRouter } from './routers/bugReportRouter.ts'
import { commentRouter } from './routers/commentRouter.ts'
import { companionRouter } from './routers/companionRouter.ts'
import { configRouter } from './routers/configRouter.ts'
import { conversationRouter } from './routers/conversationRouter.ts'
import { desktopDeviceRouter } from './routers/desktopDeviceRouter.ts'
import { featureFlagRouter } from './routers/featureFlagRouter.ts'
import { featureRequestRouter } from './routers/featureRequestRouter.ts'
import { hubRouter } from './routers/hubRouter.ts'
import { importRouter } from './routers/importRouter.ts'
import { noteIndexRouter } from './routers/noteIndexRouter.ts'
import { noteRouter } from './routers/noteRouter.ts'
import { onboardingRouter } from './routers/onboardingRouter.ts'
import { publicRouter } from './routers/publicRouter.ts'
import { resourceFolderRouter } from './routers/resourceFolderRouter.ts'
import { resourceShareRouter } from './routers/resourceShareRouter.ts'
import { reviewRouter } from './routers/reviewRouter.ts'
import { searchProviderRouter } from './routers/searchProviderRouter.ts'
import { searchRouter } from './routers/searchRouter.ts'
import { tagRouter } from './routers/tagRouter.ts'
import { taskRouter } from './routers/taskRouter.ts'
import { workspaceRouter } from './routers/workspaceRouter.ts'
import { router } from './rpc.ts'

/** All procedures. The client infers its types from this router. */
export const appRouter = router({
  account: accountRouter,
  agentRun: agentRunRouter,
  agentToken: agentTokenRouter,
  ai: aiRouter,
  aiKey: aiKeyRouter,
  aiRecipe: aiRecipeRouter,
  analytics: analyticsRouter,
  appContribution: appContributionRouter,
  appInstallation: appInstallationRouter,
  appMarketplace: appMarketplaceRouter,
  attachment: attachmentRouter,
  blog: blogRouter,
  bugReport: bugReportRouter,
  comment: commentRouter,
  companion: companionRouter,
  config: configRouter,
  conversation: conversationRouter,
  desktopDevice: desktopDeviceRouter,
  featureFlags: featureFlagRouter,
  featureRequest: featureRequestRouter,
  hub: hubRouter,
  import: importRouter,
  note: noteRouter,
  noteIndex: noteIndexRouter,
  onboarding: onboardingRouter,
  public: publicRouter,
  resourceFolder: resourceFolderRouter,
  resourceShare: resourceShareRouter,
  review: reviewRouter,
  search: searchRouter,
  searchProvider: searchProviderRouter,
  tag: tagRouter,
  task: taskRouter,
  workspace: workspaceRouter,
})

export type AppRouter = typeof appRouter
