/**
 * The light that a board of coloured cells throws on its surroundings: a point for each cell, softened here and
 * stretched by the style sheet behind the board. Draw it anew when the board has settled, not in every frame. The
 * canvas starts `hidden`: the app's player would scale down one that is larger than the page.
 */
export function drawBoardLight(canvas: HTMLCanvasElement, cells: (string | undefined)[][]) {
  const [rows, columns] = [cells.length, cells[0]!.length]
  const points = document.createElement('canvas')
  // Two cells of margin on every side, for the light that leaves the board.
  points.width = columns + 4
  points.height = rows + 4
  const point = points.getContext('2d')!
  cells.forEach((row, y) => {
    row.forEach((colour, x) => {
      if (!colour) return
      point.fillStyle = colour
      point.fillRect(x + 2, y + 2, 1, 1)
    })
  })
  canvas.hidden = false
  canvas.width = 4 * points.width
  canvas.height = 4 * points.height
  const light = canvas.getContext('2d')!
  light.imageSmoothingQuality = 'high'
  light.globalAlpha = 0.16
  // Laid over itself in a ring: Safari has no blur for canvases.
  for (let n = 0; n < 12; n++) {
    const [angle, far] = [(Math.PI * n) / 6, n % 2 ? 7 : 4]
    light.drawImage(points, far * Math.cos(angle), far * Math.sin(angle), canvas.width, canvas.height)
  }
}
