/** The players of `videoOf`. One of these sites plays on a host of its own. */
export const playerSources = [
  'https://www.youtube.com',
  'https://player.vimeo.com',
  'https://*.dailymotion.com',
  'https://coub.com',
  'https://player.youku.com',
]
