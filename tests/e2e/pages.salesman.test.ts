import { testEveryPage } from './everyPage.ts'

testEveryPage('salesman')
