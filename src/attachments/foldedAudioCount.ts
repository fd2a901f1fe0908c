/** How many recordings and songs a note shows before people ask for all. */
export const foldedAudioCount = 3
