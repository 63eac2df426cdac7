/*
 * Holds the Chinese release notes, which document.ts serializes into the Chinese page.
 */
import { labelled, type Release } from './Release.ts';

/**
 * Lower-casing leaves this label unchanged, so its CSS class is "label-新增".
 */
const added = labelled('新增');

export const releases: Release[] = [
  {
    date: '2026-12-26',
    list: [
      added('任务与清单', '用清单管理任务和笔记，可设置日期、优先级、标签、检查事项和提醒。'),
      added('重复任务', '按天、周、月或年重复，支持公历以及农历等另外九种历法。'),
      added('智能清单', '按日期、标签、优先级或关键词汇总各个清单中的任务。'),
      added('日历', '按月查看任务和已订阅日历中的日程，还可同时显示另一种历法的日期。'),
      added('倒数日', '查看距离各个节日还有多少天，并可将节日添加为任务。'),
      added('无需账号', '任务保存在这台电脑上，离线也能使用。'),
    ],
  },
];
