/*
 * Fills a rounded square with an envelope in it. By the even-odd rule the envelope's shape is a
 * hole, and the flap and body inside are painted again, leaving thin gaps as its lines.
 */
import type { IconPicture } from './picture'

export default {
  shapes: [
    {
      kind: 'paint',
      d: 'M0 5A5 5 0 0 1 5 0H19A5 5 0 0 1 24 5V19A5 5 0 0 1 19 24H5A5 5 0 0 1 0 19ZM4 8.15V15.85A1.8 1.8 0 0 0 5.8 17.65H18.2A1.8 1.8 0 0 0 20 15.85V8.15A1.8 1.8 0 0 0 18.2 6.35H5.8A1.8 1.8 0 0 0 4 8.15ZM6.6 8.05H17.4L12 11.85ZM5.7 9.5L12 13.95L18.3 9.5V15.55A0.4 0.4 0 0 1 17.9 15.95H6.1A0.4 0.4 0 0 1 5.7 15.55Z',
      evenOdd: true,
    },
  ],
} satisfies IconPicture
