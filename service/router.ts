import { accountRouter } from './routers/accountRouter.ts'
import { appContributionRouter } from './routers/appContributionRouter.ts'
import { appInstallationRouter } from './routers/appInstallationRouter.ts'
import { blogRouter } from './routers/blogRouter.ts'
import { configRouter } from './routers/configRouter.ts'
import { featureFlagRouter } from './routers/featureFlagRouter.ts'
import { noteRouter } from './routers/noteRouter.ts'
import { onboardingRouter } from './routers/onboardingRouter.ts'
import { reviewRouter } from './routers/reviewRouter.ts'
import { searchRouter } from './routers/searchRouter.ts'
import { tagRouter } from './routers/tagRouter.ts'
import { router } from './rpc.ts'

/** Every procedure that the client may call. The client's types come from here. */
export const appRouter = router({
  account: accountRouter,
  appContribution: appContributionRouter,
  appInstallation: appInstallationRouter,
  blog: blogRouter,
  config: configRouter,
  featureFlags: featureFlagRouter,
  note: noteRouter,
  onboarding: onboardingRouter,
  review: reviewRouter,
  search: searchRouter,
  tag: tagRouter,
})

export type AppRouter = typeof appRouter
