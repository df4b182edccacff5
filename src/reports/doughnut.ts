import { ArcElement, Chart, DoughnutController, Tooltip } from 'chart.js'
import { yuan } from '@/common/money'
import type { Part } from './daily'

/** A slice that gets a shadow when it is touched. */
class Arc extends ArcElement {
  draw(context: CanvasRenderingContext2D) {
    context.save()
    if (this.active) Object.assign(context, { shadowBlur: 10, shadowColor: 'rgba(0, 0, 0, 0.5)' })
    super.draw(context)
    context.restore()
  }
}
Chart.register(DoughnutController, Arc, Tooltip)

const dataOf = (parts: readonly Required<Part>[]) => ({
  labels: parts.map(({ name }) => name),
  // A negative amount has no slice: more was returned than sold.
  datasets: [
    { data: parts.map(({ amount }) => Math.max(amount, 0)), backgroundColor: parts.map(({ color }) => color) },
  ],
})

export function drawDoughnut(canvas: HTMLCanvasElement, parts: readonly Required<Part>[]) {
  const chart = new Chart<'doughnut', number[], string>(canvas, {
    type: 'doughnut',
    data: dataOf(parts),
    options: {
      radius: '80%',
      cutout: '62.5%',
      layout: { padding: 0 },
      plugins: { tooltip: { callbacks: { label: ({ raw }) => ` ${yuan(raw)}` } } },
    },
  })
  return {
    update(changed: readonly Required<Part>[]) {
      chart.data = dataOf(changed)
      chart.update()
    },
    close: () => chart.destroy(),
  }
}
