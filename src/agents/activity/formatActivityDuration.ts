export function formatActivityDuration(milliseconds: number, isChinese: boolean): string {
  const seconds = Math.max(1, Math.floor(milliseconds / 1000))
  const [minutes, rest] = [Math.floor(seconds / 60), seconds % 60]
  if (minutes === 0) return isChinese ? `${rest} 秒` : `${rest}s`
  const digits = String(rest).padStart(2, '0')
  return isChinese ? `${minutes} 分 ${digits} 秒` : `${minutes}m ${digits}s`
}
