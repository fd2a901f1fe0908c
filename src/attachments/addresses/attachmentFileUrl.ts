import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { withTokenQuery } from './withTokenQuery.ts'

/** Where a player or a viewer finds a file. They send no cookie to a service on another origin. */
export const attachmentFileUrl = (path: string) => withTokenQuery(path, RootStore.Get(UserStore).token)
