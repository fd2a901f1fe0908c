import type { Figure } from '../figure/figure.ts'
import { baobao } from './baobao.ts'
import { fenglingmao } from './fenglingmao.ts'
import { fuxiaozhua } from './fuxiaozhua.ts'
import { haqiu } from './haqiu.ts'
import { huahuagai } from './huahuagai.ts'
import { jinbeibei } from './jinbeibei.ts'
import { leitiaotutu } from './leitiaotutu.ts'
import { lucai } from './lucai.ts'
import { mianhuatang } from './mianhuatang.ts'
import { mitong } from './mitong.ts'
import { nianying } from './nianying.ts'
import { puchi } from './puchi.ts'
import { rongtuan } from './rongtuan.ts'
import { yanzai } from './yanzai.ts'
import { yingni } from './yingni.ts'

/** The forms of each species, from the youngest to the oldest. */
export const species: Record<string, Figure[]> = {
  lucai,
  mianhuatang,
  fenglingmao,
  leitiaotutu,
  jinbeibei,
  haqiu,
  fuxiaozhua,
  baobao,
  huahuagai,
  nianying,
  rongtuan,
  mitong,
  puchi,
  yanzai,
  yingni,
}
