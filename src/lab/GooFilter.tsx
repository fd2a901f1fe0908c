interface GooFilterProps {
  id: string
  /** The standard deviation of the blur: how far apart shapes still melt together. */
  blur?: number
}

/** Blurs shapes and makes their edges hard again, so that near ones become one. */
export const GooFilter = ({ id, blur = 7 }: GooFilterProps) => (
  <filter id={id} x="-80%" y="-80%" width="260%" height="260%" colorInterpolationFilters="sRGB">
    <feGaussianBlur in="SourceGraphic" stdDeviation={blur} result="blur" />
    <feColorMatrix in="blur" values="1 0 0 0 0  0 1 0 0 0  0 0 1 0 0  0 0 0 28 -12" result="goo" />
    <feBlend in="SourceGraphic" in2="goo" />
  </filter>
)
