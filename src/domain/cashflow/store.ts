import { defineStore } from 'pinia'
import { ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import type { Period } from '@/core/router/periodFromQuery'
import { makeReport } from './records'
import * as service from './service'

/** The cash-flow report of the open cafe: what its drill-downs come back to. */
export const useCashflowStore = defineStore(
  'cashflow',
  () => {
    const report = shallowRef(makeReport())
    /** The days that the report covers; none before the first one has come. */
    const reportPeriod = ref<Period>()
    /** The days whose sales were looked at last. */
    const salesPeriod = ref<Period>()

    const getOddsByPeriod = latest(service.getOddsByPeriod, (answer, _, period) => {
      report.value = makeReport(answer)
      reportPeriod.value = period
    })

    return { report, reportPeriod, salesPeriod, getOddsByPeriod }
  },
  { scope: 'cafe' },
)
