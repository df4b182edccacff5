import { testEveryPage } from './everyPage.ts'

testEveryPage('admin')
