import { eye, eyePair, type MascotGaze } from '../geometry/eyes.ts'
import { clamp01, easeInOutCubic, easeOutCubic, easeOutQuint, radians } from '../geometry/numbers.ts'
import type { OrbitSeed } from '../geometry/orbits.ts'
import { blendRadii, circleOutline, outlineOf } from '../geometry/outlines.ts'
import { polygonPath } from '../geometry/paths.ts'
import { polarSample, twoCircleHull } from '../geometry/polygons.ts'
import { sampledOutline } from '../geometry/sampledOutlines.ts'
import { burstParticles } from './burstParticles.ts'
import { basePose, type MascotPose, type PoseArc } from './MascotPose.ts'
import { cometSeeds, ringSeeds, swooshSeeds } from './ringSeeds.ts'

export interface MascotState {
  /** Seconds that the state's motion takes. */
  duration: number
  /** Seconds of the cross-fade into the state. */
  morph: number
  /** Blinks at the start. */
  lidCloseIn?: boolean
  /** The chosen expression takes the place of the pose's face. */
  baseFace?: boolean
  /** The chosen shape takes the place of the pose's outline. */
  baseBody?: boolean
  /** What the figure looks like after `t` seconds in the state. */
  pose: (t: number) => MascotPose
}

export const mascotStates = {
  idle: { duration: 2.4, morph: 0.45, baseFace: true, baseBody: true, pose: () => basePose() },
  thinking: { duration: 2.6, morph: 0.4, lidCloseIn: true, pose: thinkingPose },
  wink: {
    duration: 1.6,
    morph: 0.3,
    lidCloseIn: true,
    baseBody: true,
    pose: () =>
      basePose({ gaze: gaze(-5.37, 4.55, 6.7), split: 16.25, eyes: [eye(0.236, 0.464), eye(0.447, 0.089)] }),
  },
  wide: {
    duration: 1.8,
    morph: 0.55,
    lidCloseIn: true,
    baseBody: true,
    pose: () => basePose({ gaze: gaze(6.92, -21.96, 11.6), split: 18.43, eyes: eyePair(0.356, 0.875) }),
  },
  alert: { duration: 2.4, morph: 0.45, pose: alertPose },
  notify: { duration: 2.2, morph: 0.5, lidCloseIn: true, baseBody: true, pose: notifyPose },
  exclaim: {
    duration: 2,
    morph: 0.45,
    pose: () =>
      basePose({ sil: exclamationBar, eyeAlpha: 0, dots: [{ x: -0.012, y: 0.526, r: 0.113, opacity: 1 }] }),
  },
  sleep: {
    duration: 2.4,
    morph: 0.5,
    pose: (t) =>
      basePose({
        sil: circleOutline(0.1585, { cy: 0.11 + 0.19 * Math.sin((2 * Math.PI * t) / 0.6) }),
        eyeAlpha: 0,
      }),
  },
  egg: {
    duration: 1.8,
    morph: 0.4,
    lidCloseIn: true,
    pose: () =>
      basePose({
        sil: sampledOutline('egg'),
        gaze: gaze(19.97, 26.01, -17.1),
        split: 11.07,
        eyes: eyePair(0.164, 0.385),
      }),
  },
  hexagon: {
    duration: 1.6,
    morph: 0.4,
    lidCloseIn: true,
    pose: () =>
      basePose({
        sil: sampledOutline('hexagon'),
        gaze: gaze(23.11, 24.42, -13.3),
        split: 13.37,
        eyes: eyePair(0.177, 0.411),
      }),
  },
  play: { duration: 2, morph: 0.5, lidCloseIn: true, pose: playPose },
  orbit: { duration: 3.4, morph: 0.6, pose: orbitPose },
  swirl: {
    duration: 1.3,
    morph: 0.3,
    lidCloseIn: true,
    baseFace: true,
    baseBody: true,
    pose: (t) =>
      basePose({
        arcs: arcsOf(
          ringSeeds.slice(0, 3),
          'sw',
          t,
          (index) => clamp01((t - 0.06 * index) / 0.14) * clamp01((1.22 - t) / 0.34),
        ),
      }),
  },
  burst: { duration: 2.6, morph: 0.4, pose: burstPose },
  comet: { duration: 2.4, morph: 0.45, pose: cometPose },
} satisfies Record<string, MascotState>

export type MascotStateId = keyof typeof mascotStates

export const stateById = (id: MascotStateId): MascotState => mascotStates[id]

function gaze(yaw: number, pitch: number, roll: number): MascotGaze {
  return { yaw, pitch, roll }
}

const arcsOf = (
  seeds: readonly OrbitSeed[],
  name: string,
  t: number,
  opacity: (index: number) => number,
): PoseArc[] => seeds.map((seed, index) => ({ id: name + index, seed, t, opacity: opacity(index) }))

/** Three dots, as somebody who types shows them. The body itself is the middle one. */
function thinkingPose(t: number): MascotPose {
  const spread = 0.3 + 0.7 * easeOutCubic(clamp01(t / 0.3))
  const radius = (dot: number) => 0.165 * (1 + 0.25 * thinkingPulse(t, dot))
  const dot = (index: number, x: number) => ({
    x: x * spread,
    y: 0,
    r: radius(index),
    opacity: 0.55 + 0.45 * thinkingPulse(t, index),
  })
  return basePose({
    sil: circleOutline(radius(1), { cx: -0.013 }),
    eyeAlpha: 0,
    dots: [dot(0, -0.557), dot(2, 0.532)],
  })
}

/** Swells for a quarter of 1.5 s, stays for another, and rests. Each dot follows half a second after the one before. */
export function thinkingPulse(t: number, dot: number): number {
  const turns = (t - 0.5 * dot) / 1.5
  const cycle = turns - Math.floor(turns)
  return cycle < 0.5 ? clamp01(1 - Math.cos(2 * Math.PI * cycle)) : 0
}

const exclamationBar = outlineOf(
  polarSample(twoCircleHull([0, -0.505, 0.132], [0, 0.13, 0.075]), 0, -0.1875),
  { cy: -0.1875 },
)
const alertBar = polarSample(twoCircleHull([0, -0.2535, 0.1345], [0, 0.2535, 0.1345]), 0, 0)
const alertDrop = polygonPath(twoCircleHull([0, 0, 0.118], [0, 0.172, 0.012]))

/** A tilted exclamation mark that slides to the right and returns. */
function alertPose(t: number): MascotPose {
  const away = easeInOutCubic(clamp01(t / 1.5)) * 0.82 - 0.087
  const back = clamp01((t - 1.6) / 0.4)
  const x = away * (1 - back) + 0.1 * back
  const jitter = 0.005 * Math.sin(2 * Math.PI * 2.5 * t)
  const tilt = radians(17.7)
  return basePose({
    sil: outlineOf(alertBar, { rot: tilt, cx: x, cy: -0.325 - jitter }),
    eyeAlpha: 0,
    dots: [
      {
        x: x - 0.58 * Math.sin(tilt),
        y: -0.325 + 0.58 * Math.cos(tilt) + 2.8 * jitter,
        r: 0.118,
        opacity: 1,
        d: alertDrop,
        rot: 17.7,
      },
    ],
  })
}

/** A badge pops out at the upper right of the rim. */
function notifyPose(t: number): MascotPose {
  const progress = clamp01(t / 0.45)
  const r = 0.15 * (1 + 0.14 * Math.sin(progress * Math.PI) * (1 - 0.35 * progress))
  const direction = radians(-42)
  return basePose({
    gaze: gaze(-21.94, -5.82, -12.2),
    split: 18.89,
    eyes: eyePair(0.505, 0.498),
    notif: { x: Math.cos(direction) * 1.003, y: Math.sin(direction) * 1.003, r, notch: r + 0.054 },
  })
}

/** The triangle turns about the middle of the body, not about its own. */
const turnedTriangle = (angle: number) =>
  sampledOutline('triangle', { rot: angle, cx: -0.213 * Math.sin(angle), cy: 0.213 * Math.cos(angle) })

function playPose(t: number): MascotPose {
  const envelope = clamp01(t / 0.35) * clamp01((2.2 - t) / 0.5)
  const seeds = swooshSeeds.map((seed) => ({ ...seed, cx: 0.45 - 0.42 * t }))
  return basePose({
    sil: turnedTriangle(0),
    gaze: gaze(12, -8, -6),
    split: 15,
    eyes: eyePair(0.18, 0.34),
    arcs: arcsOf(seeds, 'sw', t, () => envelope),
  })
}

/** The body spins as a triangle inside six rings, and becomes round again. */
function orbitPose(t: number): MascotPose {
  const angle = -2 * Math.PI * 1.25 * t * easeInOutCubic(clamp01(t / 0.35))
  const back = easeInOutCubic(clamp01((t - 1.6) / 0.9))
  const triangle = turnedTriangle(angle)
  const envelope = clamp01(t / 0.8) * clamp01((3.6 - t) / 0.9)
  return basePose({
    sil: {
      ...triangle,
      radii: blendRadii(triangle.radii, circleOutline(1).radii, back),
      cx: triangle.cx * (1 - back),
      cy: triangle.cy * (1 - back),
    },
    gaze: gaze(28.49 + 65 * Math.sin(6.5 * t) * (1 - back), -4 + 32 * back, -13),
    eyes: eyePair(0.18, 0.34 + 0.07 * back),
    arcs: arcsOf(ringSeeds, 'rg', t, (index) => envelope * clamp01((t - 0.13 * index) / 0.3)),
  })
}

/** The body collapses, particles spiral where it was, and it grows again. */
function burstPose(t: number): MascotPose {
  const shrink = 1 - 0.834 * easeOutQuint(clamp01(t / 0.7))
  const regrow = easeOutQuint(clamp01((t - 1.7) / 0.7))
  return basePose({
    sil: circleOutline(shrink + (1 - shrink) * regrow),
    eyeAlpha: clamp01((t - 1.85) / 0.4),
    dots: burstParticles(t, 1),
    dotsBehind: true,
  })
}

/** The body shrinks to a dot while coloured arcs sweep about it, and grows again. */
function cometPose(t: number): MascotPose {
  const shrink = 1 - (1 - 0.129) * easeOutQuint(clamp01(t / 0.55))
  const regrow = easeOutQuint(clamp01((t - 1.85) / 0.6))
  const envelope = clamp01((t - 0.15) / 0.25) * clamp01((1.95 - t) / 0.3)
  return basePose({
    sil: circleOutline(shrink + (1 - shrink) * regrow, { cy: 0.035 * Math.sin(clamp01(t / 1.7) * Math.PI) }),
    eyeAlpha: clamp01((t - 2) / 0.35),
    arcs: arcsOf(cometSeeds, 'cm', t, () => envelope),
  })
}
