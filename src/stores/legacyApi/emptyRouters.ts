const nothing = async (_input?: unknown): Promise<never[]> => []

/** No service has these any more: screens that still ask for them find nothing, without a request. */
const gone = { query: nothing, mutate: nothing, subscribe: () => ({ unsubscribe() {} }) }

export const emptyRouters = {
  users: {
    list: gone,
    detail: gone,
    canRegister: gone,
    upsertUser: gone,
    upsertUserByAdmin: gone,
    deleteUser: gone,
    linkAccount: gone,
    unlinkAccount: gone,
    nativeAccountList: gone,
  },
  task: { list: gone, upsertTask: gone },
  aiTask: { list: gone, toggle: gone, delete: gone, runNow: gone },
  follows: { follow: gone, unfollow: gone, followList: gone, followerList: gone, recommandList: gone },
}
