// Where the client puts each species' marker on the map, in percent of its width and height.
export const places: Record<string, [x: number, y: number]> = {
  lucai: [18, 60],
  mianhuatang: [42, 45],
  fenglingmao: [55, 55],
  leitiaotutu: [38, 15],
  jinbeibei: [48, 60],
  haqiu: [46, 52],
  fuxiaozhua: [58, 15],
  baobao: [30, 75],
  huahuagai: [22, 70],
  nianying: [68, 40],
  rongtuan: [50, 48],
  mitong: [38, 32],
  puchi: [60, 10],
  yanzai: [12, 25],
  yingni: [72, 30],
}
