import { PNG } from 'pngjs'
import { clamp } from '#base/values.ts'
import { createRandomGenerator } from '../../company/random.ts'

const [WIDTH, HEIGHT] = [960, 420]
const [NIGHT, DAWN, SUN] = [0x2a187c, 0xf5a38c, 0xfff1d6]
const HILLS = [0x8f6bc4, 0x5b45a9, 0x1d1430]

function blendColors(from: number, to: number, share: number): number {
  if (share <= 0 || share >= 1) return share <= 0 ? from : to
  const blendChannel = (shift: number) =>
    Math.round(((from >> shift) & 255) * (1 - share) + ((to >> shift) & 255) * share) << shift
  return blendChannel(16) | blendChannel(8) | blendChannel(0)
}

/** Returns a PNG of a sunrise behind hills. Each seed gives another picture. */
export function drawLandscape(seed: string): Uint8Array {
  const random = createRandomGenerator(seed)
  const sunX = random.between(240, 720)
  const hills = HILLS.map((color, index) => {
    const [phase, length] = [random.between(0, 600), random.between(110, 190)]
    const ridge = Array.from({ length: WIDTH }, (_, x) => 280 + 45 * index + 24 * Math.sin((x + phase) / length))
    return { color, ridge }
  })
  const picture = new PNG({ width: WIDTH, height: HEIGHT })
  for (let y = 0; y < HEIGHT; y += 1) {
    const sky = blendColors(NIGHT, DAWN, clamp(y / 300, 0, 1))
    for (let x = 0; x < WIDTH; x += 1) {
      let color = blendColors(sky, SUN, 72 - Math.sqrt((x - sunX) ** 2 + (y - 245) ** 2))
      for (const hill of hills) color = blendColors(color, hill.color, y - (hill.ridge[x] ?? 0))
      picture.data.writeInt32BE((color << 8) | 255, 4 * (y * WIDTH + x))
    }
  }
  return PNG.sync.write(picture, { filterType: 1 })
}
