const hour = 60 * 60 * 1000

/** How old lists may be that a return visit shows until the new ones are here, in milliseconds. */
export const HOME_FEED_CACHE_MAX_AGE = 24 * hour
