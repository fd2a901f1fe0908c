// Written by tools/icons/draw.ts; the licence stands beside this file.
export const marketplaceDrawings = {
  'power': 'M12 2v10M18.4 6.6a9 9 0 1 1-12.77.04',
  'verified': 'M3.85 8.62a4 4 0 0 1 4.78-4.77 4 4 0 0 1 6.74 0 4 4 0 0 1 4.78 4.78 4 4 0 0 1 0 6.74 4 4 0 0 1-4.77 4.78 4 4 0 0 1-6.75 0 4 4 0 0 1-4.78-4.77 4 4 0 0 1 0-6.76M16 9l-5.5 5.5L8 12',
}
