import type { IconPicture } from './picture'

export const body =
  'M19 11V10A1 1 0 0 0 18 9H5A1 1 0 0 0 4 10V17.5A1.5 1.5 0 0 0 5.5 19H17.5A1.5 1.5 0 0 0 19 17.5V17H21V17.5A3.5 3.5 0 0 1 17.5 21H5.5A3.5 3.5 0 0 1 2 17.5V10A3 3 0 0 1 5 7H18A3 3 0 0 1 21 10V11Z'
export const flap =
  'M4.04 6.87L13.93 3.1A3 3 0 0 1 18 5.9V8A1 1 0 0 1 16 8V5.9A1 1 0 0 0 14.64 4.97L4.76 8.73A1 1 0 0 1 4.04 6.87Z'
export const clasp =
  'M14 14A4 4 0 0 1 18 10H21A2 2 0 0 1 23 12V16A2 2 0 0 1 21 18H18A4 4 0 0 1 14 14ZM16 14A2 2 0 0 0 18 16H21V12H18A2 2 0 0 0 16 14Z'
export const dot = 'M16.9 14A1.1 1.1 0 1 1 19.1 14A1.1 1.1 0 1 1 16.9 14Z'

export default {
  opacity: 0,
  shapes: [
    { kind: 'paint', d: body, evenOdd: true },
    { kind: 'paint', d: flap, evenOdd: true },
    { kind: 'paint', d: clasp, evenOdd: true },
    { kind: 'paint', d: dot },
  ],
} satisfies IconPicture
