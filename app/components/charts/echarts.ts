/*
 * Registers the parts of ECharts that the charts use, once on import, and passes on init.
 */
import { BarChart, CustomChart, FunnelChart, LineChart, PieChart } from 'echarts/charts'
import { GridComponent, MarkAreaComponent, MarkLineComponent, TooltipComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { LabelLayout } from 'echarts/features'
import { CanvasRenderer, SVGRenderer } from 'echarts/renderers'

// An option whose series type or component is not registered here isn't drawn.
use([
  BarChart,
  CustomChart,
  FunnelChart,
  LineChart,
  PieChart,
  GridComponent,
  MarkAreaComponent,
  MarkLineComponent,
  TooltipComponent,
  LabelLayout,
  CanvasRenderer,
  SVGRenderer,
])

export { init }
